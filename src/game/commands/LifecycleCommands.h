#pragma once
#include "game/commands/ShowEvent.h"
#include "game/commands/TableCommand.h"

namespace pino {

class GameHintModel;
class IAnalyticsService;
class IServer;
class ITournamentNews;
class RestartTableModel;
struct RoomModel;

// Asks for a table that the server prepares, such as one for training.
class GameStartCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

// The way from the table to the lobby.
class LeaveTableCommand : public TableCommand {
protected:
    void Leave(std::string origin);
    Inject<RoomModel> rooms{this};
};

// The user wants to leave. A running game is only left after a question.
class LeaveGameCommand : public LeaveTableCommand {
    Inject<IAnalyticsService> analytics{this};
    Inject<ITournamentNews> tournaments{this};

public:
    void Execute() override;

private:
    bool MayLeave() const;
    void OnConfirm();
};

// The last round is over: the result follows when the user has seen that of the round.
class GameEndCommand : public TableCommand {
    Inject<GameHintModel> hints{this};
    Inject<HeldCommands> held{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<RoomModel> rooms{this};
    Inject<ITournamentNews> tournaments{this};

public:
    void Execute() override;

private:
    std::map<int, int> ReadChips(std::size_t players) const;
    Routine ShowResult(GameResult result);
};

// The user goes on from the game's result.
class GameFinishedCommand : public LeaveTableCommand {
    Inject<IServer> server{this};
    Inject<RestartTableModel> votes{this};

public:
    void Execute() override;
};

// --- Hints over the table: HintEvent with the IGameHint* that comes or goes

class ShowGameHintCommand : public Command {
    Inject<GameHintModel> hints{this};

public:
    void Execute() override;
};
class HideGameHintCommand : public Command {
    Inject<GameHintModel> hints{this};

public:
    void Execute() override;
};

// The table closes, or another one begins. What still waits or moves cards there must not touch the next one.
class EndTableCommand : public TableCommand {
    Inject<GameHintModel> hints{this};
    Inject<HeldCommands> held{this};

public:
    void Execute() override;
};

} // namespace pino
