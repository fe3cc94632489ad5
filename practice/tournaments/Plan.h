#pragma once
#include <string>
#include <vector>

#include "base/Clock.h"
#include "practice/lobby/Table.h"

namespace pino::practice {

// What is known of a tournament before anybody enrols. It follows from the start alone, so that the service can be
// started again in between.
struct Plan {
    static constexpr int interval = 600; // seconds from one start to the next

    int id = 0;
    std::string title;
    int picture = 0;
    int fee = 0, tribute = 0, bonus = 0; // the tribute in thousandths of the fee
    int matches = 0, rounds = 0;
    int seats = 0, maxPlayers = 0;
    std::vector<int> rules = {};

    static Plan Of(int id);
    // Of the tournament that begins at this moment or next.
    static int IdAt(Clock::WallTime time);

    std::int64_t Start() const { return std::int64_t(id) * interval; } // Unix time
    int SecondsPerMatch() const { return 300 * rounds; }
    int Duration() const { return matches * SecondsPerMatch(); }
    std::int64_t End() const { return Start() + Duration(); }
    int Jackpot(int players) const;
    TableTerms Terms() const;
};

// What each place is paid, the first one first. All of it is given away.
std::vector<int> ShareOut(int jackpot, int players);

} // namespace pino::practice
