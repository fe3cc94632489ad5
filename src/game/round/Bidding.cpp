/*
 * Keeps the bidding in step with the server: `order` decides whose turn it is, and the players and
 * the value here are brought up to date before each event is told. Init has to come first, as it
 * builds `order` for the table's form.
 */
#include "game/round/Bidding.h"

#include <algorithm>

#include "game/table/GameModel.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void Bidding::Init(const CardPlayerPtr& forehand) {
    order = rules::Bidding(gameModel->Form(), forehand->seat);
    value = proposed = 0;
    winner = nullptr;
    currentPlayer = forehand;
}

void Bidding::Bid(int newValue) {
    // Kept before `order` moves on, because the event names both the bidder and the next player.
    const CardPlayerPtr bidder = currentPlayer;
    order.Bid(newValue);
    value = newValue;
    currentPlayer = gameModel->PlayerAt(order.Current());
    dispatcher->Dispatch(PinoEvent::BIDDING_CALL, BidData{bidder, currentPlayer, nullptr, value});
}

void Bidding::Pass() {
    // A pass after the end is ignored, otherwise BIDDING_OVER would be told again.
    if (order.IsOver()) return;
    const CardPlayerPtr passing = currentPlayer;
    order.Pass();
    const CardPlayerPtr first = gameModel->PlayerAt(order.Seats()[0]);
    if (order.IsOver()) {
        winner = first;
        dispatcher->Dispatch(PinoEvent::BIDDING_OVER, BidData{winner, passing, passing, value});
        return;
    }
    currentPlayer = gameModel->PlayerAt(order.Current());
    dispatcher->Dispatch(PinoEvent::BIDDING_PASS, BidData{first, currentPlayer, passing, value});
}

void Bidding::Synchronize(int winnerSeat, int callerSeat, int standing, const ByteArray& passedSeats) {
    const CardPlayerPtr holder = gameModel->PlayerAt(winnerSeat);
    gameModel->PlayerAt(callerSeat);
    // Resumed with a bid of 0 and the holder as current player, so that Bid can repeat the
    // standing bid: with 300 it is the holder who bids 300, and the turn moves on from there.
    order.Resume(winnerSeat, callerSeat, 0, std::vector<int>(passedSeats.begin(), passedSeats.end()));
    currentPlayer = holder;
    if (standing != 0) Bid(standing);
}

void Bidding::SetWinner(const CardPlayerPtr& declarer, int bid) {
    winner = declarer;
    value = bid;
}

void Bidding::CalledCard() {
    // A bid of 300 becomes 400, one of 450 stays.
    value = std::max(value, rules::CALLING_BID);
}

} // namespace pino
