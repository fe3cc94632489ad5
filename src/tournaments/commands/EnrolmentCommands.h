#pragma once
#include "connection/backend/MembershipCommand.h"
#include "connection/server/ConnectionCommands.h"
#include "people/PlayerInfo.h"
#include "tournaments/model/TournamentModel.h"

namespace pino {

class INotificationService;
class IServer;
class KavrinUser;

// What a tournament costs, then the request. The game server is told afterwards, for the waiting room.
class TournamentEnrollCommand : public MembershipCommand {
    void Execute() override;
    void OnConfirm();
    void OnComplete(const Json& answer) override;

    Inject<INotificationService> notifications{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<TournamentModel> model{this};
    TournamentDetailPtr tournament;
};

class TournamentCancelCommand : public MembershipCommand {
    void Execute() override;
    void OnConfirm();
    void OnComplete(const Json& answer) override;

    Inject<INotificationService> notifications{this};
    Inject<IServer> server{this};
    Inject<TournamentModel> model{this};
    TournamentDetailPtr tournament;
};

// Into the waiting room, or back to his match. A table that is open stays until he is let in.
class TournamentEnterCommand : public RoomRequestCommand {
    void Execute() override;
    Inject<TournamentModel> model{this};
};

// The lists.
class TournamentRequestUpcommingCommand : public Command {
    void Execute() override;
    Inject<IServer> server{this};
};

class TournamentReceiveUpcomingCommand : public Command {
    void Execute() override { model->AddUpcommingTournaments(FindData<TypedArray>()); }
    Inject<TournamentModel> model{this};
};

class TournamentFinishedCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<TournamentModel> model{this};
};

// How somebody has finished.
struct TournamentPlayerResult {
    std::shared_ptr<PlayerInfo> player;
    int matchesQualified = 0, score = 0, payout = 0;
    int rank = 0;
    bool isMe = false;
};
std::vector<TournamentPlayerResult> ReadResults(const Json& rows); // the best first

// One at a time: more clicks open nothing more.
class TournamentResultCommand : public BackendRequestCommand {
    void Execute() override;
    bool IsListShown() const;
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<TournamentModel> model{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    TournamentDetailPtr tournament;
};

} // namespace pino
