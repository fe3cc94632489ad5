#pragma once
#include "game/table/CardPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class GameModel;

// The card that the declarer asks of another player.
class Calling : public Injectable {
public:
    CardPlayerPtr targetPlayer; // holds it
    CardFace card;
    bool calledCardReceived = false;
    CardFace proposed; // what the declarer has put together last in this round, perhaps only a part of it

    // Whether the user may call it: unless he has both copies.
    bool IsCardAvailable(CardFace card) const;
    void Reset() {
        calledCardReceived = false;
        proposed = {};
    }

private:
    Inject<GameModel> gameModel{this};
};

} // namespace pino
