#pragma once
#include <memory>
#include <vector>

#include "game/rules/Table.h"

namespace pino {

// What follows from one change; rules by their numbers.
struct RuleSelectorData {
    std::vector<int> rulesToActivate, rulesToDeactivate, rulesToDisable, rulesToEnable;
};

// What a rule brings along. Several conditions may name the same rule.
struct RuleCondition {
    static constexpr int any = -1;

    PinoRule rule;
    int playerCondition = any;            // holds at this number of players only
    int neededPlayers = any;              // the rule is possible at this number only
    std::vector<PinoRule> needed = {};    // switched on with it; switching one off switches it off
    std::vector<PinoRule> exclude = {};   // switched off by it
    std::vector<PinoRule> activates = {}; // switched on with it, and independent afterwards
};

// Keeps the rules of a new table consistent while the player chooses.
class RuleSelector {
public:
    RuleSelector();

    bool IsLegalSelection(int rule, int players) const;
    // From now on the selector changes this very list.
    void SetActiveRules(std::shared_ptr<std::vector<int>> rules) { activeRules = std::move(rules); }
    const std::vector<int>& ActiveRules() const { return *activeRules; }

    RuleSelectorData ChangedPlayerNum(int players);
    RuleSelectorData ActivatedRule(int rule);
    RuleSelectorData DeactivatedRule(int rule);

private:
    void Apply(const RuleSelectorData& changes);

    const std::vector<RuleCondition> conditions;
    int currentPlayers = RuleCondition::any;
    std::shared_ptr<std::vector<int>> activeRules = std::make_shared<std::vector<int>>();
};

} // namespace pino
