#pragma once
#include <vector>

#include "base/Random.h"
#include "game/rules/Table.h"

namespace pino::practice {

// A whole game among computer players at which nobody looks: by the same rules, in a moment. The points by seat.
std::vector<int> PlayQuickGame(const rules::TableForm& form, int rounds, Random& random);

} // namespace pino::practice
