#pragma once
#include "game/cards/CardStack.h"

namespace pino {

// Decides how a move looks.
enum class CardMoveType { STANDARD, DEAL, PLAY, WON, PREWON, SYNCH, INSTANT, DRAG };

// Cards on their way from one pile to another. Execute changes the piles at once; the views show it later.
//
//     const CardMove move = CardMove{&hand, &discard, {card}, CardMoveType::PLAY}.Execute();
//     dispatcher->Dispatch(CardEvent::MOVED, move);
struct CardMove {
    Ref<CardStack> source, target;
    Cards cards;
    CardMoveType type = CardMoveType::STANDARD;
    bool flip = false;    // the cards turn over on the way
    int insertIndex = -1; // in the target; -1 appends

    const CardMove& Execute() const {
        source->Remove(cards);
        target->Add(cards, insertIndex);
        return *this;
    }
    std::string ToString() const;
};

// Fewer when the pile is smaller.
Cards FirstCards(const CardStack& stack, int count);
Cards LastCards(const CardStack& stack, int count);

} // namespace pino
