#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class Calling;
class Dabb;
class IAnalyticsService;
class Melding;
class Playing;
class TeamScore;
class Trading;
struct PinoFeatureFlags;
struct RoomModel;

// The client is about to get a seat.
class GamePreSetupCommand : public TableCommand {
public:
    void Execute() override;
};

// It has one.
class GameSetupCommand : public TableCommand {
    Inject<IAnalyticsService> analytics{this};

public:
    void Execute() override;
};

// A table for chips: the stake comes on its own.
class ChipsGameStartedCommand : public TableCommand {
public:
    void Execute() override { table->ChipsGame(Message()); }
};

// Whoever begins or takes up a round: nothing of the one before may be left.
class RoundCommand : public TableCommand {
protected:
    void ClearRound(const CardPlayerPtr& forehand);

    Inject<Anouncing> anouncing{this};
    Inject<Calling> calling{this};
    Inject<Dabb> dabb{this};
    Inject<Melding> melding{this};
    Inject<Playing> playing{this};
    Inject<TeamScore> teamScore{this};
    Inject<Trading> trading{this};
};

class RoundStartCommand : public RoundCommand {
    Inject<RestartTableModel> restartVote{this};

public:
    void Execute() override;
};

// What the service has switched on for this user.
class ReadFeatureFlagsCommand : public Command {
    Inject<PinoFeatureFlags> features{this};

public:
    void Execute() override;
};

// After it, on the same message.
class DealCardsCommand : public TableCommand {
public:
    void Execute() override;

private:
    Routine Deal(std::vector<CardFace> ownCards);
    std::vector<CardMove> DealOut();
};

// Another player's turn.
class RestartPlayerTimeCommand : public TableCommand {
    Inject<PlayerTime> playerTime{this};
    Inject<RoomModel> rooms{this};

public:
    void Execute() override;
};

} // namespace pino
