#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class TeamScore;
struct RoomModel;

// The round is over: the scores count, everybody sees what the declarer laid away, then the result.
class RoundEndCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<RoomModel> rooms{this};
    Inject<TeamScore> teamScore{this};

public:
    void Execute() override;

private:
    std::shared_ptr<RoundEndData> Read() const;
    Routine ShowResult(std::shared_ptr<RoundEndData> result);
    void RevealLaidAway(const std::vector<CardFace>& faces);
    bool IsOver() const { return table->Phase() != GamePhase::END; } // another round has begun
};

// The user has closed the result.
class RoundResultRemovedCommand : public TableCommand {
public:
    void Execute() override;
};

} // namespace pino
