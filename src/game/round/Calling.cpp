#include "game/round/Calling.h"

#include "game/table/GameModel.h"

namespace pino {

bool Calling::IsCardAvailable(CardFace card) const {
    std::vector<CardFace> known;
    // What was laid away lies on the won pile.
    for (const CardStack* stack : {&gameModel->hands[0], &gameModel->dabb, &gameModel->won[0]})
        for (const CardPtr& own : stack->GetCards()) known.push_back(own->Face());
    return rules::CanCall(card, known);
}

} // namespace pino
