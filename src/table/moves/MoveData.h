#pragma once
#include "core/assets/AssetIds.h"
#include "game/cards/CardMove.h"
#include "runtime/motion/Curve.h"

namespace pino {

// How a move of cards looks. Times in seconds.
struct MoveData {
    explicit MoveData(CardMove aMove);

    CardMove move;
    Sounds sound = Sounds::NONE;       // once for all cards
    double duration = 1;               // of each card's flight
    double delay = 0;                  // of its sound, and from card to card
    double offset = 1;                 // until the next move of the same group starts
    bool dontWait = false;             // the group does not last until these cards have landed
    Ease easing = Ease::IN_OUT_CUBIC;
};

// Moves that belong together. Groups play one after another.
struct MoveSequenceData {
    // `continues`: the next group starts together with this one, after its delay.
    MoveSequenceData(const std::vector<CardMove>& newMoves, double aDelay, bool continues);

    std::vector<MoveData> moves;
    double delay;    // before the first move, and once more at the end
    double duration; // from the start of the last move
    bool continueQueue;
};

} // namespace pino
