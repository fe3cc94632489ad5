#include "game/round/TeamScore.h"

#include "events/TableEvents.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void TeamScore::AddTrick(int points, rules::RuleSet rules) {
    haul.AddTrick(points, rules);
    Tell();
}

void TeamScore::AddWonPile(int cards, int players, int points) {
    haul.tricks += cards / players;
    haul.trickPoints += points;
    haul.hasSafeMelds |= cards > 0;
    Tell();
}

void TeamScore::AddMeldScore(int points) {
    haul.meldPoints += points;
    Tell();
}

void TeamScore::AddLastTrickScore() {
    haul.hasLastTrick = true;
    Tell();
}

void TeamScore::AddDabbScore(int points) {
    haul.laidAwayPoints = points;
    Tell();
}

void TeamScore::Tell() {
    dispatcher->Dispatch(PinoEvent::TEAMSCORE_CHANGED);
}

} // namespace pino
