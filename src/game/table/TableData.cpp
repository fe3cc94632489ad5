#include "game/table/TableData.h"

#include <charconv>

#include "protocol/Value.h"

namespace pino {

std::vector<int> ReadRules(std::string_view text) {
    const auto trim = [](std::string_view part) {
        while (!part.empty() && part.front() == ' ') part.remove_prefix(1);
        while (!part.empty() && part.back() == ' ') part.remove_suffix(1);
        return part;
    };
    text = trim(text);
    if (text.starts_with('[') && text.ends_with(']')) text = trim(text.substr(1, text.size() - 2));
    std::vector<int> rules;
    while (!text.empty()) {
        const std::size_t comma = text.find(',');
        const std::string_view part = trim(text.substr(0, comma));
        int rule = -1;
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), rule);
        if (error != std::errc() || end != part.data() + part.size() || rule < 0 || rule >= PINO_RULE_COUNT)
            throw ProtocolError("a table's rules hold something else");
        rules.push_back(rule);
        text = comma == std::string_view::npos ? std::string_view() : text.substr(comma + 1);
    }
    return rules;
}

} // namespace pino
