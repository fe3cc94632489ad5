#pragma once
#include <memory>
#include <vector>

#include "practice/Accounts.h"

namespace pino::practice {

class TableRound;

// A round at a table. At the last one of a game its result is entered in the accounts already.
struct PlayedRound {
    int tableId;
    int stake;
    std::vector<int> rules;
    const TableRound* round;                       // none: it is not over
    std::vector<std::shared_ptr<Account>> players; // by seat; only those who have left when it is not over
    Clock::WallTime time = {};
};

} // namespace pino::practice
