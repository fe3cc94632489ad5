#pragma once
#include "game/rules/Bidding.h"
#include "game/table/CardPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class GameModel;

// What the bidding events carry.
struct BidData {
    CardPlayerPtr biddingPlayer; // holds the standing bid; the winner at the end
    CardPlayerPtr currentPlayer; // has to act now; at the end, who passed last
    CardPlayerPtr passingPlayer; // who has just passed, if anybody
    int value = 0;
};

// Follows the bidding as the server tells it.
class Bidding : public Injectable {
public:
    // A new round; the forehand begins.
    void Init(const CardPlayerPtr& forehand);
    void Bid(int value); // of the current player; tells BIDDING_CALL
    void Pass();         // tells BIDDING_PASS, or BIDDING_OVER when one player is left
    // Takes up a running bidding; the standing bid is told again.
    void Synchronize(int winnerSeat, int callerSeat, int standing, const ByteArray& passedSeats);
    // Takes up a round whose bidding is over.
    void SetWinner(const CardPlayerPtr& declarer, int bid);
    // The declarer calls a card: the bid is at least 400.
    void CalledCard();

    int proposed = 0; // what the player has chosen last in this round, to bid it or more
    int Value() const { return value; }                    // 0 before the first bid
    const CardPlayerPtr& Winner() const { return winner; } // the declarer; none while the bidding runs
    const CardPlayerPtr& CurrentPlayer() const { return currentPlayer; }
    bool IsInWinnerTeam(const CardPlayerPtr& player) const {
        return player && winner && player->team == winner->team;
    }

private:
    Inject<EventDispatcher> dispatcher{this};
    Inject<GameModel> gameModel{this};

    rules::Bidding order;
    int value = 0;
    CardPlayerPtr winner, currentPlayer;
};

} // namespace pino
