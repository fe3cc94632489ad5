#pragma once
#include <string>
#include <vector>

#include "game/rules/Table.h"

namespace pino {

class TypedArray;

enum class GamePrivacy { PUBLIC = 0, PRIVATE = 1, CLAN_INTERNAL = 3 };

// What a table is agreed on: of the running one and of one that is being created.
struct TableData {
    int rounds = 0;
    int minBid = 0;
    int requiredTrust = 0;
    int requiredExp = 0;
    int input = 0; // the stake of each player, in chips
    int scoreLimit = 0;
    int playerNum = 0;
    std::vector<int> rules; // PinoRule numbers, and those of a newer service
    GamePrivacy privacy = GamePrivacy::PUBLIC;

    rules::TableForm Form() const { return {playerNum, rules::RuleSet::FromNumbers(rules)}; }
    bool IsRuleActive(PinoRule rule) const { return Form().rules.Has(rule); }
    int Jackpot(float chipsTribute) const { return rules::Jackpot(input, playerNum, chipsTribute); }
};

// "[3, 7]", with or without brackets and blanks. A rule that this client does not know yet must not take the table away.
std::vector<int> ReadRules(std::string text);
// The same as an element of a message, which may be a list as well.
std::vector<int> ReadRules(const TypedArray& message, std::size_t place);

} // namespace pino
