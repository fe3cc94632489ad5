#pragma once
#include "practice/Accounts.h"
#include "protocol/Value.h"

namespace pino {

inline constexpr int MAX_LEVEL = 100;
// The experience that completes a level.
int ExperienceFor(int level);

struct Outcome {
    int rounds = 0;
    int stake = 0;
    bool isWon = false;
    int chips = 0; // won or, below 0, lost
    double opponentsElo = 1000;
};

// Enters a finished game into the account. Returns the level progress as GAME_RESULT carries it.
TypedArray FinishGame(Account& account, const Outcome& outcome);
// For whoever leaves the others alone before the game is over.
void AbandonGame(Account& account, int stake);

} // namespace pino
