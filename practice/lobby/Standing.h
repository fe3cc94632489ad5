#pragma once
#include "practice/PlayedGame.h"
#include "practice/lobby/Table.h"
#include "protocol/Value.h"

namespace pino::practice {

inline constexpr int MAX_LEVEL = 100;
// The experience that completes a level; none completes the highest.
int ExperienceFor(int level);

// Who has won, and what it brings after the house has taken its share. Chips only move by the ledger.
PlayedGame Judge(const TableTerms& terms, const std::vector<Player*>& players, const std::vector<int>& points);

struct Progress {
    TypedArray message; // as GAME_RESULT carries it
    int reward = 0;     // in chips, for new levels
};

// Enters a finished game into the accounts, by seat.
std::vector<Progress> FinishGame(const PlayedGame& game, int stake);
// For whoever leaves the others alone before the game is over.
void AbandonGame(Account& account);

} // namespace pino::practice
