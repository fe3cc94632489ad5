/*
 * Converts the rules of a table to and from text, and tells whether a table still matters to
 * people.
 */
#include "practice/lobby/Table.h"

#include <algorithm>
#include <fmt/ranges.h>

#include "practice/lobby/TableRoom.h"

namespace pino::practice {

std::string TableTerms::RulesText() const {
    return fmt::format("[{}]", fmt::join(rules, ", "));
}

void TableTerms::ReadRules(const std::string& text) {
    rules = pino::ReadRules(text);
    for (const int rule : rules)
        if (rule < 0 || rule >= PINO_RULE_COUNT) throw ProtocolError("a rule that is none");
}

// An awaited room counts even when only computer players sit at the table.
bool Table::HasPeople() const {
    return (room && room->IsAwaited()) ||
           std::ranges::any_of(players, [](const Player* player) { return !player->IsComputer(); });
}

} // namespace pino::practice
