/*
 * Collects the cards of the current trick with their players, asks the rules about legality,
 * winner and points, and clears the trick away. Winner and score have to be read before
 * FinishTrick or WinTrick, which leave the trick empty.
 */
#include "game/round/Playing.h"

#include <algorithm>

#include "game/round/Anouncing.h"
#include "game/rules/Tricks.h"
#include "game/table/GameModel.h"

namespace pino {

// Keeps the order of playing, so a position that the rules return is also the position in the
// trick.
static std::vector<CardFace> FacesOf(const std::vector<Playing::Played>& trick) {
    std::vector<CardFace> faces;
    for (const auto& played : trick) faces.push_back(played.card->Face());
    return faces;
}

bool Playing::HasPlayed(const CardPlayerPtr& player) const {
    return std::any_of(trick.begin(), trick.end(), [&](const Played& each) { return each.player == player; });
}

bool Playing::IsLegalCard(const CardPtr& card) const {
    const Cards& hand = gameModel->hands[0].GetCards();
    // The rules answer by position in the hand, so the card itself is looked up, not its face,
    // which a second copy may share. A card that is not in the hand is not legal.
    const auto found = std::find(hand.begin(), hand.end(), card);
    const rules::CardSet legal =
        rules::LegalCards(FacesOf(hand), FacesOf(trick), anouncing->Trump(), gameModel->Form().rules);
    return found != hand.end() && legal.Contains(static_cast<int>(found - hand.begin()));
}

bool Playing::IsTrickComplete() const {
    return static_cast<int>(trick.size()) == gameModel->playerNum;
}

CardPlayerPtr Playing::TrickWinner() const {
    // An empty trick has no position to return, so it is caught before the rules are asked.
    return trick.empty() ? nullptr : trick[rules::TrickWinner(FacesOf(trick), anouncing->Trump())].player;
}

int Playing::TrickScore() const {
    return rules::CardPoints(FacesOf(trick), gameModel->Form().rules);
}

void Playing::FinishTrick() {
    lastTrick.clear();
    for (const Played& played : trick) lastTrick.push_back(played.card);
    trick.clear();
}

std::vector<CardMove> Playing::WinTrick(const CardPlayerPtr& winner) {
    const auto move = [](CardStack& from, CardStack& to, CardMoveType type) {
        return CardMove{&from, &to, from.GetCards(), type, true}.Execute();
    };
    std::vector<CardMove> moves;
    moves.push_back(move(gameModel->discard, *winner->prewon, CardMoveType::PREWON));
    // Reads its cards from the `prewon` pile, so the first move must have been executed. Both
    // moves are returned in this order, to be shown one after the other.
    moves.push_back(move(*winner->prewon, *winner->won, CardMoveType::WON));
    FinishTrick();
    return moves;
}

void Playing::Reset() {
    trick.clear();
    lastTrick.clear();
}

} // namespace pino
