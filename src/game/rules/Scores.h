#pragma once
#include "game/rules/Table.h"

namespace pino::rules {

inline constexpr int LAST_TRICK_POINTS = 10;
inline constexpr int SPECIAL_GAME_POINTS = 1000; // DURCH and BETTEL, whatever the cards
// For each opposing team when the declarer gives up.
inline constexpr int GIVE_UP_BONUS = 40;

// What one team brought home in a round.
struct TeamHaul {
    int tricks = 0;
    int trickPoints = 0;
    int laidAwayPoints = 0; // the declarer's team only
    int meldPoints = 0;
    bool hasLastTrick = false;
    // Melds count once the team has a trick; under American rules that trick must hold points.
    bool hasSafeMelds = false;

    // One, or several at once.
    void AddTrick(int points, RuleSet rules, int number = 1) {
        tricks += number;
        trickPoints += points;
        hasSafeMelds |= points > 0 || (number > 0 && !rules.IsAmerican());
    }
    int Points() const {
        return (hasSafeMelds ? meldPoints : 0) + trickPoints + laidAwayPoints +
               (hasLastTrick ? LAST_TRICK_POINTS : 0);
    }
};

struct Contract {
    PinoGameType game = PinoGameType::DIAMONDS;
    int bid = 0;
};

// Whether the declarer's team reached what was announced.
bool IsWon(const Contract& contract, const TeamHaul& declarers, const TableForm& form);

// What the round adds to the score of each player of a team. A lost game costs the declarer's team the bid
// twice, once under HALF_PENALTY or when it was given up in time; the opponents score what they took.
int RoundScore(const Contract& contract, const TeamHaul& team, bool isDeclarers, const TableForm& form);

} // namespace pino::rules
