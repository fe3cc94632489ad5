/*
 * Reads the rule numbers of a table from text or from an element of a message, and throws
 * ProtocolError where the rules are absent or the text is malformed.
 */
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
        // A number too large for int is refused here as well.
        if (error != std::errc() || (next < end && *next != ',')) throw ProtocolError("rules are no list of numbers");
        rules.push_back(rule);
        // Steps over the comma; after the last number it passes the end and so ends the loop.
        at = next + 1;
    }
    return rules;
}

std::vector<int> ReadRules(const TypedArray& message, std::size_t place) {
    if (!message.Has(place) || message.At(place)->IsNull()) throw ProtocolError("a table without rules");
    if (const Utf* text = message.At(place)->As<Utf>()) return ReadRules(*text);
    std::vector<int> rules;
    if (const auto* list = message.At(place)->As<TypedArray>()) {
        // Elements that are not Int, and repeated numbers, are skipped.
        for (std::size_t i = 0; i < list->Size(); ++i)
            if (const Int* rule = list->At(i)->As<Int>(); rule && std::ranges::find(rules, *rule) == rules.end())
                rules.push_back(*rule);
    }
    return rules;
}

} // namespace pino
