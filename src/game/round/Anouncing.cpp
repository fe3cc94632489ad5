/*
 * Records the announced game before telling the listeners, and checks the numbers that stand for
 * games.
 */
#include "game/round/Anouncing.h"

#include "events/TableEvents.h"
#include "protocol/Value.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void Anouncing::SetGameType(PinoGameType newType) {
    gameType = proposed = newType;
    isAnnounced = true;
    dispatcher->Dispatch(PinoEvent::ANOUNCE_RECEIVE);
}

PinoGameType ToGameType(int number) {
    // The cast itself would accept any number, so the range is checked first.
    if (number < 0 || number > static_cast<int>(PinoGameType::BETTEL)) throw ProtocolError("no such game");
    return static_cast<PinoGameType>(number);
}

} // namespace pino
