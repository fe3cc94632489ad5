/*
 * Moves tapped cards between the hand and the `invisible` pile and keeps `selection` in the order
 * of choosing. Validity and piles are brought up to date before the selection event, so its
 * listeners find the final state.
 */
#include "game/round/CardSelection.h"

#include <algorithm>

#include "game/table/GameModel.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void CardSelection::ChangeSelection(const CardAction& action) {
    CardStack& hand = gameModel->hands[0];
    CardStack& chosen = gameModel->invisible;
    const auto move = [&](CardStack& from, CardStack& to, const Cards& cards) {
        const CardMove made{&from, &to, cards, CardMoveType::INSTANT};
        dispatcher->Dispatch(CardEvent::MOVED, made.Execute());
    };
    // A second tap may arrive when the card has left the pile already.
    Cards cards;
    for (const CardPtr& card : action.cards)
        if (action.stack && action.stack->Contains(card)) cards.push_back(card);
    if (cards.empty()) return;

    const bool toChoose = action.stack == &hand;
    if (toChoose) {
        selection.insert(selection.end(), cards.begin(), cards.end());
        // With four needed, a fifth card sends the first one back. New cards are still in the hand
        // at this point, so the loop stops when the oldest entry is one of them.
        while (static_cast<int>(selection.size()) > Needed() && chosen.Contains(selection.front())) {
            const CardPtr oldest = selection.front();
            selection.erase(selection.begin());
            move(chosen, hand, {oldest});
        }
    } else {
        // Cards from a stack other than the hand leave the selection and go to the hand.
        for (const CardPtr& card : cards) std::erase(selection, card);
    }
    isValid = static_cast<int>(selection.size()) == Needed();
    move(*action.stack, toChoose ? chosen : hand, cards);
    dispatcher->Dispatch(event);
}

int Dabb::Needed() const {
    return gameModel->dabbSize;
}

} // namespace pino
