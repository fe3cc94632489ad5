#pragma once
#include "game/rules/Table.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;

// The game of the round. It stays known until the next one is announced.
class Anouncing : public Injectable {
public:
    PinoGameType GameType() const { return gameType; }
    void SetGameType(PinoGameType newType); // tells ANOUNCE_RECEIVE
    CardSuit Trump() const { return rules::TrumpOf(gameType); }
    bool IsGiveUp() const { return rules::IsGiveUp(gameType); }
    bool IsAnnounced() const { return isAnnounced; } // in this round
    void Reset() {
        isAnnounced = false;
        proposed = PinoGameType::DIAMONDS;
    }
    PinoGameType proposed = PinoGameType::DIAMONDS; // to the declarer: what he has chosen last in this round

private:
    Inject<EventDispatcher> dispatcher{this};
    PinoGameType gameType = PinoGameType::DIAMONDS;
    bool isAnnounced = false;
};

// For a number from the server.
PinoGameType ToGameType(int number);

} // namespace pino
