#pragma once
#include "protocol/TableRecords.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;

// The vote on playing on at a table that has ended.
class RestartTableModel : public Injectable {
public:
    int numberOfRequiredVotes = 0;
    int votedYes = 0;
    int votedNo = 0;
    VoteResultType voteResultType = VoteResultType::NONE;
    bool votingEnabled = false; // a vote runs or has run
    bool hasVoted = false;      // the user
    bool isOnWay = false;       // his vote: the server does not know it yet
    int totalRounds = 0;

    // It runs, or another game begins.
    bool IsOpen() const { return votingEnabled && voteResultType != VoteResultType::REJECT; }

    void Vote(bool isYes); // counts at once: the server's answer takes a while
    void UpdateVotes(const VoteRestartDTO& votes); // tells RESTART_VOTES_CHANGED
    void Reset();                                  // the total of rounds stays

private:
    Inject<EventDispatcher> dispatcher{this};
};

} // namespace pino
