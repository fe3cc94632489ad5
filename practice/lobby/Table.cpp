#include "practice/lobby/Table.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <sstream>

#include "practice/lobby/TableRoom.h"

namespace pino::practice {

std::string TableTerms::RulesText() const {
    return fmt::format("[{}]", fmt::join(rules, ", "));
}

void TableTerms::ReadRules(const std::string& text) {
    std::istringstream parts(text);
    for (std::string rule; std::getline(parts, rule, ',');) {
        if (rule.size() != 1 || rule[0] < '0' || rule[0] > '9') throw ProtocolError("a rule that is none");
        rules.push_back(rule[0] - '0');
    }
}

bool Table::HasPeople() const {
    return (room && room->IsAwaited()) ||
           std::ranges::any_of(players, [](const Player* player) { return !player->IsComputer(); });
}

} // namespace pino::practice
