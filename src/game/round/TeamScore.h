#pragma once
#include "game/rules/Scores.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;

// What the declarer's team has so far; each change tells TEAMSCORE_CHANGED.
class TeamScore : public Injectable {
public:
    // Several together when a running round is taken up.
    void AddTrick(int points, rules::RuleSet rules, int number = 1);
    void AddMeldScore(int points);
    void AddLastTrickScore();
    void AddDabbScore(int points); // replaces
    void Reset() { haul = {}; }    // without an event

    int GetValue() const { return haul.Points(); }
    const rules::TeamHaul& Haul() const { return haul; }

private:
    void Tell();
    Inject<EventDispatcher> dispatcher{this};
    rules::TeamHaul haul;
};

} // namespace pino
