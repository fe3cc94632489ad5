#pragma once
#include "base/Ref.h"
#include "game/cards/Card.h"

namespace pino {

class CardStack;

// The payload is a CardAction unless another one is named.
enum class CardEvent {
    TAPPED,
    DOUBLE_TAPPED,
    CREATED,
    SORTED,
    MOVED, // a CardMove
    ADDED,
    REMOVED,
    PLAYED, // std::vector<CardMove>
    WON,    // std::vector<CardMove>
    FLIPPED,
    ILLEGAL,      // none
    DEALED,       // std::vector<CardMove>
    SYNCHRONIZED, // std::vector<CardMove>
    SELECTED,
    DRAGGED,
    DRAGGED_TO,
    DESTROYED,
    HAND_SORTED,
    START_HAND_SORTING,
    DRAG_TARGET_CHANGED
};

struct CardAction {
    Ref<CardStack> stack;
    Cards cards;
    bool value = false; // CREATED: the cards turn over; SORTED: without an animation
};

} // namespace pino
