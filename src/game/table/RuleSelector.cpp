/*
 * Keeps a list of active rule numbers consistent while a table is being set up. One table of
 * conditions says what each rule needs, excludes, brings along and how many players it wants. Each
 * of the three change methods searches that table, collects the consequences in a
 * RuleSelectorData, lets Apply carry them out on the shared list and returns them to the caller.
 * ChangedPlayerNum has to come before ActivatedRule, since conditions tied to a number of players
 * are compared with the number it stores.
 */
#include "game/table/RuleSelector.h"

#include <algorithm>

namespace pino {

namespace {

using enum PinoRule;

bool Contains(const std::vector<int>& rules, int rule) {
    return std::find(rules.begin(), rules.end(), rule) != rules.end();
}

void Append(std::vector<int>& numbers, const std::vector<PinoRule>& rules) {
    for (const PinoRule rule : rules) numbers.push_back(static_cast<int>(rule));
}

std::vector<int> Numbers(const std::vector<PinoRule>& rules) {
    std::vector<int> numbers;
    Append(numbers, rules);
    return numbers;
}

} // namespace

// AMERICAN has two entries because it brings other rules at 3 players than at 4; their
// playerCondition values differ, so at most one applies. Needs are written out in full: TRADING
// names BIGGER_DECK itself, although NO_DABB needs it already.
RuleSelector::RuleSelector()
    : conditions{
          {.rule = NO_DABB, .needed = {BIGGER_DECK}, .exclude = {AMERICAN}},
          {.rule = DURCH, .exclude = {AMERICAN}},
          {.rule = UNTENDURCH, .exclude = {AMERICAN}},
          {.rule = CALLING, .exclude = {AMERICAN, TRADING}},
          {.rule = TRADING, .neededPlayers = 4, .needed = {NO_DABB, BIGGER_DECK}, .exclude = {CALLING}},
          {.rule = AMERICAN,
           .playerCondition = 3,
           .needed = {BIGGER_DECK},
           .exclude = {CALLING, DURCH, UNTENDURCH, NO_DABB},
           .activates = {HALF_PENALTY}},
          {.rule = AMERICAN,
           .playerCondition = 4,
           .needed = {BIGGER_DECK, TRADING, NO_DABB},
           .exclude = {CALLING, DURCH, UNTENDURCH},
           .activates = {HALF_PENALTY}},
      } {}

// Looks at the number of players only, not at exclusions: TRADING fails at 3 and passes at 4, and
// a rule without neededPlayers passes at any number.
bool RuleSelector::IsLegalSelection(int rule, int players) const {
    return std::none_of(conditions.begin(), conditions.end(), [&](const RuleCondition& condition) {
        return static_cast<int>(condition.rule) == rule && condition.neededPlayers != RuleCondition::any &&
               condition.neededPlayers != players;
    });
}

RuleSelectorData RuleSelector::ChangedPlayerNum(int players) {
    currentPlayers = players;
    RuleSelectorData changes;
    for (const RuleCondition& condition : conditions) {
        const int rule = static_cast<int>(condition.rule);
        if (condition.playerCondition == players && Contains(*activeRules, rule)) {
            // Plain assignment is enough while no two active conditions share a playerCondition.
            // What a rule merely activates is left out here, so HALF_PENALTY, once switched off by
            // the player, stays off.
            changes.rulesToActivate = Numbers(condition.needed);
            changes.rulesToDeactivate = Numbers(condition.exclude);
        }
        if (condition.neededPlayers == RuleCondition::any) continue;
        (condition.neededPlayers == players ? changes.rulesToEnable : changes.rulesToDisable).push_back(rule);
    }
    // Going from 4 to 3 players with AMERICAN on adds BIGGER_DECK, drops NO_DABB with the excluded
    // rules and removes TRADING as disabled.
    Apply(changes);
    return changes;
}

RuleSelectorData RuleSelector::ActivatedRule(int rule) {
    if (!Contains(*activeRules, rule)) activeRules->push_back(rule);
    RuleSelectorData changes;
    for (const RuleCondition& condition : conditions) {
        if (static_cast<int>(condition.rule) != rule) continue;
        // Until a number of players is set, currentPlayers is -1 and neither AMERICAN entry
        // matches.
        if (condition.playerCondition != RuleCondition::any && condition.playerCondition != currentPlayers)
            continue;
        Append(changes.rulesToActivate, condition.needed);
        Append(changes.rulesToActivate, condition.activates);
        Append(changes.rulesToDeactivate, condition.exclude);
    }
    Apply(changes);
    return changes;
}

// One pass reaches indirect dependents too, because the table names every need directly:
// BIGGER_DECK off takes NO_DABB, TRADING and AMERICAN along. AMERICAN is then reported twice, once
// for each entry.
RuleSelectorData RuleSelector::DeactivatedRule(int rule) {
    std::erase(*activeRules, rule);
    RuleSelectorData changes;
    for (const RuleCondition& condition : conditions)
        if (Contains(Numbers(condition.needed), rule))
            changes.rulesToDeactivate.push_back(static_cast<int>(condition.rule));
    Apply(changes);
    return changes;
}

// Additions come first, so a rule that is in both an adding and a removing list ends up off. The
// check before adding keeps each number in the list once.
void RuleSelector::Apply(const RuleSelectorData& changes) {
    for (const int rule : changes.rulesToActivate)
        if (!Contains(*activeRules, rule)) activeRules->push_back(rule);
    for (const auto* rules : {&changes.rulesToDeactivate, &changes.rulesToDisable})
        for (const int rule : *rules) std::erase(*activeRules, rule);
}

} // namespace pino
