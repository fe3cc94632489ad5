/*
 * Builds the names and text keys of the rules from their enum numbers and tells American tables
 * from German ones.
 */
#include "game/table/GameConfig.h"

#include <fmt/format.h>

namespace pino {

std::string RuleName(PinoRule rule) {
    constexpr std::array names = {
        "bigger_deck",          "durch",    "untendurch",    "calling", "no_dabb",
        "must_beat_trump_only", "american", "play_for_love", "trading", "half_penalty"};
    // Only the count is checked here; the names must also stand in the order of PinoRule's values,
    // which index them.
    static_assert(names.size() == PINO_RULE_COUNT);
    return names[static_cast<int>(rule)];
}

std::string RuleLabel(PinoRule rule) {
    return fmt::format("game/rules/labels/rule{}", static_cast<int>(rule));
}

std::string RuleDescription(PinoRule rule) {
    return fmt::format("game/rules/descriptions/rule{}", static_cast<int>(rule));
}

std::string RuleHelpDescription(PinoRule rule) {
    // Only AMERICAN gets a key of its own for the help.
    return RuleDescription(rule) + (rule == PinoRule::AMERICAN ? "_american" : "");
}

CountryRules CountryRulesOf(const std::vector<int>& rules) {
    return rules::RuleSet::FromNumbers(rules).IsAmerican() ? CountryRules::AMERICAN : CountryRules::GERMAN;
}

} // namespace pino
