#pragma once
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "practice/Player.h"

namespace pino::practice {

class Desk;

// Who is here, and how to reach them:
//
//     if (Player* friendly = people.Find("17")) friendly->Send(ServerCommandTypes::PRIVATE_MESSAGE, ...);
//     people.Move(player, people.NewRoom("slots"));
//
// Computer players are found like everybody; what is sent to them is dropped.
class People {
public:
    People(const Clock& aClock, Accounts& theAccounts, Desk& aDesk) : clock(aClock), accounts(theAccounts), desk(aDesk) {}

    // By uid; none while nobody of that uid is logged in.
    Player* Find(std::string_view uid) const;
    Player* FindByName(std::string_view name) const;
    const std::vector<Player*>& Online() const { return online; }
    const std::vector<Player*>& Computers() const { return computers; }
    // Also of people who are not here; none when there is no such player.
    std::shared_ptr<Account> AccountOf(std::string_view uid) const;

    // What clients show of somebody, here or not: as a message and as the gateway write it.
    TypedArray Info(const Account& account) const;
    nlohmann::json Json(const Account& account) const;
    // He has another name or picture: wherever he is seen, it changes.
    void TellLook(const Account& account) const;

    // Clients decide by a room's name what they show: "slots", "tnmnt_5", "trng_7", "lobby"; all others are tables.
    SocketRoom NewRoom(std::string name) { return {++lastRoomId, std::move(name), {}}; }
    // A player is in one room; whoever registered OnRoomLeft hears which one he left.
    void Move(Player& player, const SocketRoom& room);
    std::vector<Player*> In(const SocketRoom& room) const;

    // --- For the service and the lobby

    void Enter(Player& player);
    void Leave(Player& player);

private:
    const Clock& clock;
    Accounts& accounts;
    Desk& desk;
    std::vector<Player*> online, computers;
    std::map<std::string, Player*, std::less<>> byUid; // both
    int lastRoomId = 1000000;
};

TypedArray WritePlayer(const Account& account, const std::string& client, const Clock& clock);

} // namespace pino::practice
