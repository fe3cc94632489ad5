/*
 * Turns plain card moves into timed ones: a fixed table gives a move its sound, times and easing
 * by type, and a group works out from its moves how long it lasts.
 */
#include "table/moves/MoveData.h"

namespace pino {

namespace {

struct Timing {
    CardMoveType type;
    Sounds sound;
    double duration, offset, delay;
    bool dontWait;
    Ease easing;
};

constexpr Timing timings[] = {
    {CardMoveType::STANDARD, Sounds::CARD_RELEASE_01, 1, 1, 0, false, Ease::OUT_CUBIC},
    {CardMoveType::DEAL, Sounds::CARD_RELEASE_01, 1, 0.1, 0.1, true, Ease::OUT_CUBIC},
    {CardMoveType::PLAY, Sounds::CARD, 0.2, 0.2, 0.2, false, Ease::IN_OUT_CUBIC},
    {CardMoveType::WON, Sounds::CARD_RELEASE_01, 2, 2, 0, true, Ease::OUT_CUBIC},
    {CardMoveType::PREWON, Sounds::CARD_RELEASE_01, 1, 1, 0, true, Ease::OUT_CUBIC},
    {CardMoveType::SYNCH, Sounds::NONE, 0, 0, 0, false, Ease::IN_OUT_CUBIC},
    {CardMoveType::INSTANT, Sounds::NONE, 0, 0, 0, true, Ease::IN_OUT_CUBIC},
    {CardMoveType::DRAG, Sounds::CARD_RELEASE_01, 0.2, 0.2, 0, true, Ease::IN_OUT_CUBIC},
};

} // namespace

// A type without a row keeps the defaults of the header, such as one second of flight. The rows
// are compared with the member, as the argument has already been moved from.
MoveData::MoveData(CardMove aMove) : move(std::move(aMove)) {
    for (const Timing& timing : timings) {
        if (timing.type != move.type) continue;
        sound = timing.sound;
        duration = timing.duration;
        offset = timing.offset;
        delay = timing.delay;
        dontWait = timing.dontWait;
        easing = timing.easing;
    }
}

// Three PLAY moves last 0.2 + 0.2 * 2 = 0.6 seconds. A group of DEAL moves gets 0, as none of them
// is waited for. Skipped moves still count in the index.
MoveSequenceData::MoveSequenceData(const std::vector<CardMove>& newMoves, double aDelay, bool continues)
    : moves(newMoves.begin(), newMoves.end()), delay(aDelay), duration(0), continueQueue(continues) {
    for (std::size_t i = 0; i < moves.size(); ++i)
        if (!moves[i].dontWait) duration = std::max(duration, moves[i].duration + moves[i].delay * i);
}

} // namespace pino
