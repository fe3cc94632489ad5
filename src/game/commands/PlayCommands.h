#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Calling;
class Dabb;
class IServer;
class Playing;
class TeamScore;
class Trading;
struct RoomModel;

// A tap on an own card: what it means depends on the phase.
class TappedCardCommand : public TableCommand {
    Inject<Calling> calling{this};
    Inject<Dabb> dabb{this};
    Inject<IServer> server{this};
    Inject<Playing> playing{this};
    Inject<RoomModel> rooms{this};
    Inject<Trading> trading{this};

public:
    void Execute() override;

private:
    void GiveBack(const CardPtr& card);
    void Play(const CardPtr& card);
};

// Somebody has played a card. An own one lies on the table since the tap; the turn moves on now.
class PlayCardCommand : public TableCommand {
    Inject<Playing> playing{this};
    Inject<TeamScore> teamScore{this};

public:
    void Execute() override;

private:
    std::vector<CardMove> Play(CardFace face);
    void EndTrick();
};

class ShowLastTrickCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

} // namespace pino
