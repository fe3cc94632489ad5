#pragma once
#include <cstdint>
#include <future>
#include <vector>

#include "game/rules/Table.h"

namespace pino::practice {

// A whole game among computer players at which nobody looks, by the same rules. It takes some milliseconds: aside, where
// it holds up nobody, or when it is asked for the points, by seat.
class QuickGame {
public:
    QuickGame(const rules::TableForm& form, int rounds, std::uint64_t seed, bool isAside);
    bool IsReady() const { return points.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }
    std::vector<int> Points() { return points.get(); } // once

private:
    std::future<std::vector<int>> points;
};

} // namespace pino::practice
