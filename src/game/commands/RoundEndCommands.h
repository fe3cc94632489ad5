#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class IBackend;
class TeamScore;
struct RoomModel;

// The round is over: the scores count, everybody sees what the declarer laid away, then the result. What a broken
// message spoils is told to the operators, and the next steps follow all the same.
class RoundEndCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<IBackend> backend{this};
    Inject<RoomModel> rooms{this};
    Inject<TeamScore> teamScore{this};

public:
    void Execute() override;

private:
    void Report(const std::string& failure, const std::exception& error) const;
    // None when the message is broken.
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
