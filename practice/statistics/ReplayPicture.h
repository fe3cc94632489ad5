#pragma once
#include <string>
#include <vector>

#include "base/Clock.h"
#include "game/cards/CardDeck.h"
#include "practice/table/TableRound.h"

namespace pino::practice {

struct Replay {
    int roundId;
    Clock::WallTime date;
    std::vector<std::string> players; // by seat
    TableRound round;
};

// The whole round as PNG: who held what, and all tricks.
std::string DrawReplay(const Replay& replay, const std::string& language, CardDeck deck);

} // namespace pino::practice
