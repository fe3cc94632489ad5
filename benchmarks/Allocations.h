#pragma once
#include <cstdint>

namespace pino {

// How often this program has asked for memory by `new` so far.
std::int64_t Allocations();

} // namespace pino
