/*
 * Tracks the vote on another game: Vote() counts the user's own choice at once, and UpdateVotes()
 * replaces the counts with the server's.
 */
#include "game/table/RestartTableModel.h"

#include "events/TableEvents.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void RestartTableModel::Vote(bool isYes) {
    hasVoted = isOnWay = true;
    ++(isYes ? votedYes : votedNo);
}

void RestartTableModel::UpdateVotes(const VoteRestartDTO& votes) {
    // Checked before the cast and before any field changes.
    if (votes.voteResultIndex < 0 || votes.voteResultIndex > 2)
        throw ProtocolError("no such result of a vote");
    voteResultType = static_cast<VoteResultType>(votes.voteResultIndex);
    votingEnabled = true;
    totalRounds = votes.roundsLimit;
    numberOfRequiredVotes = votes.numberOfRequiredVotes;
    votedYes = votes.numberOfYesVotes;
    // Becomes 1 or 0, enough to tell whether the vote was refused.
    votedNo = voteResultType == VoteResultType::REJECT; // the server does not count them
    // The own vote counts as on its way until the server reports a yes or a result; once cleared,
    // only Vote() sets it again.
    isOnWay &= votedYes == 0 && voteResultType == VoteResultType::NONE;
    dispatcher->Dispatch(GameEvent::RESTART_VOTES_CHANGED);
}

void RestartTableModel::Reset() {
    numberOfRequiredVotes = votedYes = votedNo = 0;
    voteResultType = VoteResultType::NONE;
    votingEnabled = hasVoted = isOnWay = false;
}

} // namespace pino
