#pragma once
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <set>

#include "practice/Desk.h"

namespace pino::practice {

class Lobby;
class Tournament;
struct House;

// A tournament begins every ten minutes. Clients see those of the next hour, and the large ones at the full hours after it.
class Tournaments {
public:
    Tournaments(House& house, Lobby& lobby);
    ~Tournaments();

    // By id; none when it is too far away, or over.
    Tournament* Find(int id) const;

private:
    using Json = nlohmann::json;

    void Welcome(const Account& account, Json& answer);
    void LogIn(Player& player, TypedObject& answer);
    void Enroll(const GatewayRequest& request, Json& answer);
    void Cancel(const GatewayRequest& request, Json& answer);
    void GetFinished(const GatewayRequest& request, Json& answer);
    void GetResults(const GatewayRequest& request, Json& answer);
    void List(Player& player, const TypedArray& arguments);
    void Join(Player& player, const TypedArray& arguments);
    void SendState(Player& player, const TypedArray& arguments);
    void Hear(Player&, const TypedArray&) {} // what the gateway has told already
    void OnRoomLeft(Player& player, const SocketRoom& room);
    void OnLeave(Player& player);
    void Greet(Player& player);

    void Step();
    Tournament& Require(const GatewayRequest& request) const;
    void Open(int id);
    void Pay(Tournament& tournament);
    void Abort(Tournament& tournament);
    void GiveBack(int id, const std::string& uid, int chips);
    void SettleInterrupted();

    House& house;
    Lobby& lobby;
    std::map<int, std::unique_ptr<Tournament>> tournaments; // by id, which is by start
    std::set<std::string> interrupted; // players who have not heard yet that the service's end cost them a tournament
    double nextStep = 0;
};

} // namespace pino::practice
