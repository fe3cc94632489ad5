#pragma once
#include "connection/server/ConnectionCommands.h"
#include "tournaments/model/TournamentModel.h"

namespace pino {

class GameModel;
class ITournamentNews;
class KavrinUser;
class MessagePopupView;
class NewsService;
class TournamentLobby;

// TournamentEvent::UPCOMING: a quarter of an hour before the user's tournament.
class TournamentSoonPopupCommand : public Command {
    void Execute() override;
    static Routine CountDown(Ref<MessagePopupView> popup, TournamentDataPtr tournament);
    Inject<TournamentModel> model{this};
    Inject<NewsService> news{this};
    Inject<World> world{this};
};

// --- What the game server has to tell, wherever the player is

// A match begins, and he is not there.
class TournamentJoinCommand : public Command {
    void Execute() override;
    Routine CountDown(Ref<MessagePopupView> popup, int match, int seconds);
    Inject<GameModel> table{this};
    Inject<ITournamentNews> tournaments{this};
    Inject<RoomModel> rooms{this};
    Inject<TournamentModel> model{this};
    Inject<TournamentLobby> lobby{this};
    Inject<World> world{this};
    int id = 0;
};

// He has come, by whichever way: nobody asks any more.
class TournamentEnteredCommand : public Command {
    void Execute() override;
    Inject<TournamentModel> model{this};
    Inject<TournamentLobby> lobby{this};
};

// He is not let in, and stays where he is.
class TournamentJoinFailedCommand : public ServerErrorPopupCommand {
    void Execute() override;
    Inject<RoomModel> rooms{this};
    Inject<TournamentModel> model{this};
};

// Too few have come: the fee is back.
class TournamentAbortedCommand : public ServerErrorPopupCommand {
    void Execute() override;
    Inject<ITournamentNews> tournaments{this};
    Inject<KavrinUser> user{this};
    Inject<RoomModel> rooms{this};
    Inject<TournamentModel> model{this};
    Inject<TournamentLobby> lobby{this};
};

// The match will be over soon, whatever happens at the table.
class TournamentTimeoutWarningCommand : public Command {
    void Execute() override;
    Routine CountDown(Ref<MessagePopupView> popup, std::string message, double seconds);
    Inject<RoomModel> rooms{this};
    Inject<TournamentModel> model{this};
    Inject<World> world{this};
};

} // namespace pino
