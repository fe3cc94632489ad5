#include "game/table/TableData.h"

#include <algorithm>
#include <charconv>

#include "protocol/Value.h"

namespace pino {

std::vector<int> ReadRules(std::string text) {
    std::erase_if(text, [](char c) { return c == '[' || c == ']' || c == ' '; });
    std::vector<int> rules;
    for (const char *at = text.data(), *end = at + text.size(); at < end;) {
        int rule = 0;
        const auto [next, error] = std::from_chars(at, end, rule);
        if (error != std::errc() || (next < end && *next != ',')) throw ProtocolError("rules are no list of numbers");
        rules.push_back(rule);
        at = next + 1;
    }
    return rules;
}

} // namespace pino
