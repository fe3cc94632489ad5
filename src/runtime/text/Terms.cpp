/*
 * Parses lines of the form "term = text" into a map, and lists the parameters that such a text
 * asks for. Read takes one line after the other; `last` points to the text that an indented line
 * goes on with. A fault is noted with file and line number and the reading goes on, so the good
 * terms of a faulty file can still be used.
 */
#include "runtime/text/Terms.h"

#include <fmt/format.h>

#include "base/Encoding.h"
#include "runtime/text/FillIn.h"

namespace pino {

namespace {

bool IsKey(std::string_view key) {
    constexpr std::string_view allowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-/";
    return (key.starts_with("lang/") || key.starts_with("game/")) &&
           key.find_first_not_of(allowed) == key.npos && !key.ends_with('/');
}

} // namespace

Terms Terms::Read(std::string_view content, const std::string& fileName) {
    Terms result;
    // Points into the map, whose entries stay where they are when others join.
    std::string* last = nullptr;
    for (int number = 1; !content.empty(); ++number) {
        const std::size_t end = std::min(content.find('\n'), content.size());
        const std::string_view line = content.substr(0, end);
        content.remove_prefix(std::min(end + 1, content.size()));
        const auto complain = [&](std::string_view fault) {
            result.faults.push_back(fmt::format("{}:{}: {}", fileName, number, fault));
            // Lines that continue a faulty one become faults too, instead of joining the term
            // before it.
            last = nullptr;
        };
        const std::string_view text = Trimmed(line);
        // A blank line or a remark leaves `last` alone, so a text may go on behind it.
        if (text.empty() || text.starts_with('#')) continue;
        if (!IsUtf8(text)) {
            complain("this is not UTF-8");
            continue;
        }
        std::string value;
        if (line.starts_with(' ') || line.starts_with('\t')) {
            if (!last) {
                complain("nothing to continue here");
                continue;
            }
            value = ' ';
            value += text;
        } else {
            // Only the first = parts the line: "lang/a = 1 = 1" gives the text "1 = 1".
            const std::size_t equals = text.find('=');
            const std::string_view key = Trimmed(text.substr(0, equals));
            if (equals == text.npos) {
                complain("expected: term = text");
                continue;
            }
            if (!IsKey(key)) {
                complain(fmt::format("\"{}\" is no term: they begin with lang/ or game/", key));
                continue;
            }
            const auto [entry, isNew] = result.texts.try_emplace(std::string(key));
            // The first text of a term stays, the later one is dropped.
            if (!isNew) {
                complain(fmt::format("\"{}\" was there before", key));
                continue;
            }
            last = &entry->second;
            value = Trimmed(text.substr(equals + 1));
        }
        std::ranges::replace(value, '|', '\n');
        *last += value;
    }
    return result;
}

std::vector<std::string> ParametersOf(std::string_view text) {
    std::vector<std::string> names;
    FillIn(
        text, [](std::string_view) {},
        [&](std::string_view name) {
            names.emplace_back(name);
            return true;
        });
    // unique only drops equal neighbours, so the names must be sorted first.
    std::ranges::sort(names);
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

} // namespace pino
