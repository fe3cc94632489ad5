/*
 * Turns the settings of a table into parameters for analytics: fixed ones first, then one for each
 * active rule.
 */
#include "game/table/TableTracking.h"

#include "game/table/GameConfig.h"
#include "game/table/TableData.h"
#include "wiring/TypeKey.h"

namespace pino {

IAnalyticsService::Parameters TableParameters(const TableData& table, int payout) {
    using enum TrackingGenericParameter;
    IAnalyticsService::Parameters parameters{{NUM_PLAYERS, std::to_string(table.playerNum)},
                                             {NUM_ROUNDS, std::to_string(table.rounds)},
                                             {REQUIRED_CHIPS, std::to_string(table.input)},
                                             {REQUIRED_TRUST, std::to_string(table.requiredTrust)},
                                             {REQUIRED_EXPERIENCE, std::to_string(table.requiredExp)},
                                             {PRIVACY, EnumValue(table.privacy).Member()},
                                             {PAYOUT, std::to_string(payout)}};
    // The rule parameters must lie in one unbroken row from RULE_1 up to GAME, as the loop below
    // computes them by adding: rule 0 gives RULE_1, rule 2 gives RULE_1 + 2.
    static_assert(int(GAME) - int(RULE_1) == PINO_RULE_COUNT, "TrackingGenericParameter names each rule by its number");
    // Counts over the rules known here, so numbers of a newer service in the table are not
    // reported.
    for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
        if (table.IsRuleActive(PinoRule(rule)))
            parameters.emplace_back(TrackingGenericParameter(int(RULE_1) + rule), RuleName(PinoRule(rule)));
    return parameters;
}

} // namespace pino
