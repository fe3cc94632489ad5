#pragma once
#include <map>

#include "connection/backend/BackendRequest.h"
#include "connection/backend/BackendRequestCommand.h"
#include "events/PlayerEvent.h"
#include "people/RequestedPlayer.h"
#include "protocol/ServerCommandTypes.h"
#include "wiring/Command.h"

namespace pino {

class ChatModel;
class Contacts;
class IBackend;
class KavrinUser;
class Questions;
class RecentPlayersModel;

struct FriendParameters {
    std::string uid;
    bool isFriend; // or ignored
    void Fields(auto&& field) const { field("uid", uid), field("friend", isFriend); }
};
struct AddBuddyParameters : FriendParameters {
    static constexpr BackendAction action{.name = "buddy/add", .kind = BackendAction::CHANGE};
};
struct RemoveBuddyParameters : FriendParameters {
    static constexpr BackendAction action{.name = "buddy/remove", .kind = BackendAction::CHANGE};
};

// Players as two services know them. The game server tells who is here and what he does; whom it doesn't know comes from
// the backend and is away. Both are asked at once, and OnPlayers hears of them when both have answered.
class PlayersCommand : public Command {
protected:
    using Players = std::vector<RequestedPlayer>;

    void AskServer(ServerCommandTypes question, TypedArray arguments);
    void AskBackend(const std::vector<std::string>& uids, bool onlyTrueFriends = false);
    void SkipBackend() { backendPlayers.emplace(); }
    virtual void OnPlayers(const Players& server, const Players& backend) = 0;

private:
    void OnServerAnswer(const TypedArray& answer);
    void OnBackendAnswer(const Json& answer);
    void OnFailure();
    void Finish();

    Inject<Questions> questions{this};
    Inject<IBackend> backend{this};
    std::optional<Players> serverPlayers, backendPlayers;
    bool hasFailed = false;
};

// For LobbyEvent::BUDDIES_REQUESTED: the friends' profiles, as the backend has them.
class RequestBuddiesCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    Inject<KavrinUser> user{this};
};

// For PlayerEvent::FRIENDS_REQUESTED.
class RequestPlayersCommand : public PlayersCommand {
public:
    void Execute() override;

private:
    void OnPlayers(const Players& server, const Players& backend) override;
    int& LastSearch() const;
    Inject<Contacts> contacts{this};
    Inject<KavrinUser> user{this};
    int search = 0;
};

// For PlayerEvent::PLAYER_STATUS_REQUESTED: what people whom the client knows are doing now.
class RequestPlayerStatusCommand : public PlayersCommand {
public:
    void Execute() override { Request(Data<std::vector<PlayerType>>()); }

protected:
    void Request(std::vector<PlayerType> types);
    std::vector<std::string> UidsOf(const std::vector<PlayerType>& types) const;
    std::vector<PlayerType> playerTypes;
    std::vector<std::string> asked; // uids

private:
    bool IsForAFriendOnly() const { return playerTypes == std::vector{PlayerType::FOR_A_FRIEND}; }
    void OnPlayers(const Players& server, const Players& backend) override;

    Inject<ChatModel> chat{this};
    Inject<Contacts> contacts{this};
    Inject<KavrinUser> user{this};
    Inject<RecentPlayersModel> recentPlayers{this};
};

} // namespace pino
