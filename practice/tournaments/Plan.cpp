/*
 * Everything about a tournament follows from its id, the number of 600-second intervals since the
 * Unix epoch, so the same id yields the same plan after a restart.
 */
#include "practice/tournaments/Plan.h"

#include <cmath>

namespace pino::practice {

Plan Plan::Of(int id) {
    Plan plan;
    plan.id = id;
    const int place = id % 6; // within the hour
    if (place == 0) {
        const bool isAmerican = id / 6 % 2;
        plan = {id, "BIG-OPENING", 2, 200, 100, 1000, 3, 3, 3, 24, {}};
        if (isAmerican) plan = {id, "AMERICAN-4PLAYER", 3, 100, 100, 500, 3, 4, 4, 24, {0, 4, 6, 8}};
    } else if (place == 3) {
        plan = {id, "STANDARD-4PLAYER", 1, 50, 100, 300, 2, 1, 4, 16, {}};
    } else {
        plan = {id, "SHORT-QUICK", 0, 20, 100, 100, 2, 1, 3, 12, {}};
        if (place == 5) plan.title = "BEGINNER", plan.fee = 5;
        if (place == 2) plan.title = "VARIANTS", plan.rules = {0, 3};
    }
    return plan;
}

int Plan::IdAt(Clock::WallTime time) {
    // Rounds up: second 1200 gives id 2, second 1201 already gives 3.
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
    return int((seconds + interval - 1) / interval);
}

int Plan::Jackpot(int players) const {
    // The tribute is rounded up per player: a fee of 5 at 100 thousandths keeps 1, so 12 players
    // and a bonus of 100 make 148.
    const float kept = std::ceil(float(tribute) / 1000 * float(fee));
    return bonus + players * (fee - int(kept));
}

TableTerms Plan::Terms() const {
    TableTerms terms;
    terms.rounds = rounds;
    terms.seats = seats;
    terms.rules = rules;
    return terms;
}

std::vector<int> ShareOut(int jackpot, int players) {
    static constexpr int percent[]{50, 25, 15, 10};
    std::vector<int> shares(std::size_t(players), 0);
    int left = jackpot;
    // Starts at the second place; the first gets what rounding and unfilled places leave. 148
    // among four gives 75, 37, 22, 14.
    for (std::size_t i = 1; i < shares.size() && i < std::size(percent); ++i) {
        shares[i] = jackpot * percent[i] / 100;
        left -= shares[i];
    }
    if (!shares.empty()) shares[0] = left;
    return shares;
}

} // namespace pino::practice
