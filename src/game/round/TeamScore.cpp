/*
 * Adds what the declarer's team takes to one haul and then dispatches the event, so that the haul
 * is already up to date when listeners hear of it.
 */
#include "game/round/TeamScore.h"

#include "events/TableEvents.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void TeamScore::AddTrick(int points, rules::RuleSet rules, int number) {
    haul.AddTrick(points, rules, number);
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
