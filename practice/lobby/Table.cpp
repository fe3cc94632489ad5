#include "practice/lobby/Table.h"

#include <algorithm>
#include <fmt/ranges.h>

#include "practice/lobby/TableRoom.h"

namespace pino::practice {

std::string TableTerms::RulesText() const {
    return fmt::format("[{}]", fmt::join(rules, ", "));
}

bool Table::HasPeople() const {
    return (room && room->IsAwaited()) ||
           std::ranges::any_of(players, [](const Player* player) { return !player->IsComputer(); });
}

} // namespace pino::practice
