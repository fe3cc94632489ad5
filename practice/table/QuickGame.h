#pragma once
#include <cstdint>
#include <future>
#include <vector>

#include "practice/table/TableRound.h"

namespace pino::practice {

struct QuickResult {
    std::vector<int> points; // by seat
    std::vector<TableRound> rounds;
};

// A whole game among computer players at which nobody looks, by the same rules. It takes some milliseconds: aside, where
// it holds up nobody, or when it is asked for the result.
class QuickGame {
public:
    QuickGame(const rules::TableForm& form, int rounds, std::uint64_t seed, bool isAside);
    bool IsReady() const { return result.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }
    QuickResult Result() { return result.get(); } // once

private:
    std::future<QuickResult> result;
};

} // namespace pino::practice
