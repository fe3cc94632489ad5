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
    double opponentsElo = 1000;
};

struct Progress {
    TypedArray message; // as GAME_RESULT carries it
    int reward = 0;     // in chips, for new levels
};

// Enters a finished game into the account. What it brings or costs is the ledger's.
Progress FinishGame(Account& account, const Outcome& outcome);
// For whoever leaves the others alone before the game is over.
void AbandonGame(Account& account);

} // namespace pino
