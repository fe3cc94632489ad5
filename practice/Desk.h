#pragma once
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "connection/backend/BackendErrorType.h"
#include "net/Http.h"
#include "practice/PlayedRound.h"
#include "practice/Player.h"

namespace pino::practice {

struct PlayedGame;

// What a client asks the gateway.
struct GatewayRequest {
    const nlohmann::json& json;
    std::shared_ptr<Account> account; // who asks; none when the action needs no login

    // Empty when it is missing, too long or no text.
    std::string Text(const char* name, std::size_t maxSize = 256) const;
    // Clients write some numbers as a text.
    std::optional<int> Number(const char* name) const;
};

struct ActionRules {
    bool needsLogin = true;
    std::size_t maxSize = 16 << 10; // of the request
};

// Where features register, in their constructors, all that they answer. Two for the same thing are an error.
//
//     desk.OnAction("payment/get_products", this, &Shop::Products);
//     void Products(const GatewayRequest& request, nlohmann::json& answer);
//
// A gateway action refuses by throwing a BackendErrorType, a game message by throwing a Refusal.
class Desk {
public:
    using Json = nlohmann::json;
    using Http = std::optional<HttpResponse>; // none: no answer at all

    template <class T>
    void OnAction(const std::string& name, T* feature, void (T::*answer)(const GatewayRequest&, Json&),
                  ActionRules rules = {}) {
        AddAction(name, {[=](const GatewayRequest& request, Json& json) { (feature->*answer)(request, json); }, rules});
    }
    // With the message's arguments, or with all its parameters.
    template <class T>
    void OnMessage(ServerCommandTypes command, T* feature, void (T::*answer)(Player&, const TypedArray&)) {
        OnMessage(command, [=](Player& player, const TypedObject& parameters) {
            (feature->*answer)(player, parameters.GetOr<TypedArray>(params::ARGUMENTS, {}));
        });
    }
    template <class T>
    void OnMessage(ServerCommandTypes command, T* feature, void (T::*answer)(Player&, const TypedObject&)) {
        OnMessage(command,
                  [=](Player& player, const TypedObject& parameters) { (feature->*answer)(player, parameters); });
    }
    void OnMessage(ServerCommandTypes command, std::function<void(Player&, const TypedObject&)> answer);
    // What a player writes to all in his room.
    template <class T>
    void OnRoomMessage(T* feature, void (T::*hear)(Player&, const std::string&)) {
        AddRoomMessage([=](Player& player, const std::string& text) { (feature->*hear)(player, text); });
    }
    // "/avatar_get.php", or "/media/" for all below it. Whoever takes files says how large the form around them may be.
    template <class T>
    void OnAddress(const std::string& path, T* feature, Http (T::*answer)(const HttpRequest&), std::size_t maxBody = 0) {
        AddAddress(path, {[=](const HttpRequest& request) { return (feature->*answer)(request); }, maxBody});
    }

    // The feature's share of the gateway's "welcome" and of the game server's login answer.
    template <class T>
    void OnWelcome(T* feature, void (T::*add)(const Account&, Json&)) {
        welcomes.push_back([=](const Account& account, Json& answer) { (feature->*add)(account, answer); });
    }
    template <class T>
    void OnLogin(T* feature, void (T::*add)(Player&, TypedObject&)) {
        logins.push_back([=](Player& player, TypedObject& answer) { (feature->*add)(player, answer); });
    }

    // The player has come to the lobby, or back to his table, for the first time since his login.
    template <class T>
    void OnArrive(T* feature, void (T::*greet)(Player&)) {
        arrivals.push_back([=](Player& player) { (feature->*greet)(player); });
    }

    // As often as frames are drawn: look at the clock first.
    template <class T>
    void OnStep(T* feature, void (T::*step)()) {
        steps.push_back([=] { (feature->*step)(); });
    }
    // The player is no longer found among the people; the object ends when all have heard.
    template <class T>
    void OnLeave(T* feature, void (T::*leave)(Player&)) {
        leaves.push_back([=](Player& player) { (feature->*leave)(player); });
    }
    // The player has gone to another room: see People::Move.
    template <class T>
    void OnRoomLeft(T* feature, void (T::*leave)(Player&, const SocketRoom&)) {
        roomsLeft.push_back([=](Player& player, const SocketRoom& room) { (feature->*leave)(player, room); });
    }
    // A player's account is deleted for good: see PersonalData.h for what goes by itself. Runs inside that transaction.
    template <class T>
    void OnForget(T* feature, void (T::*forget)(const std::string& uid)) {
        forgets.push_back([=](const std::string& uid) { (feature->*forget)(uid); });
    }
    // A round with people is over, or one of them has left it for good.
    template <class T>
    void OnRoundPlayed(T* feature, void (T::*hear)(const PlayedRound&)) {
        roundsPlayed.push_back([=](const PlayedRound& round) { (feature->*hear)(round); });
    }

    // A game is over and its results are in the accounts; computer players also play among themselves.
    template <class T>
    void OnGamePlayed(T* feature, void (T::*hear)(const PlayedGame&)) {
        gamesPlayed.push_back([=](const PlayedGame& game) { (feature->*hear)(game); });
    }

    // --- For the service

    struct Action {
        std::function<void(const GatewayRequest&, Json&)> answer;
        ActionRules rules;
    };
    const Action* FindAction(const std::string& name) const;
    Http Answer(const HttpRequest& request) const;
    // How much of a request's body is worth reading, when only its address is known.
    std::size_t LargestBody(const HttpRequest& request) const;
    void Hear(Player& player, ServerCommandTypes command, const TypedObject& parameters) const;
    void Hear(Player& player, const std::string& text) const;
    void Welcome(const Account& account, Json& answer) const;
    TypedObject Login(Player& player) const;
    void Step() const;
    void Arrive(Player& player) const;
    void Leave(Player& player) const;
    void RoomLeft(Player& player, const SocketRoom& room) const;
    void GamePlayed(const PlayedGame& game) const;
    void Forget(const std::string& uid) const;
    void RoundPlayed(const PlayedRound& round) const;

private:
    using Message = std::function<void(Player&, const TypedObject&)>;
    void AddAction(const std::string& name, Action action);
    void AddRoomMessage(std::function<void(Player&, const std::string&)> hear);
    struct Address {
        std::function<Http(const HttpRequest&)> answer;
        std::size_t maxBody;
    };
    void AddAddress(const std::string& path, Address address);
    const Address* FindAddress(const std::string& path) const;

    std::map<std::string, Action> actions;
    std::map<ServerCommandTypes, Message> messages;
    std::function<void(Player&, const std::string&)> roomMessage;
    std::map<std::string, Address> addresses;
    std::vector<std::function<void(const Account&, Json&)>> welcomes;
    std::vector<std::function<void(Player&, TypedObject&)>> logins;
    std::vector<std::function<void()>> steps;
    std::vector<std::function<void(Player&)>> arrivals, leaves;
    std::vector<std::function<void(Player&, const SocketRoom&)>> roomsLeft;
    std::vector<std::function<void(const PlayedGame&)>> gamesPlayed;
    std::vector<std::function<void(const std::string&)>> forgets;
    std::vector<std::function<void(const PlayedRound&)>> roundsPlayed;
};

HttpResponse ToResponse(const nlohmann::json& answer);

} // namespace pino::practice
