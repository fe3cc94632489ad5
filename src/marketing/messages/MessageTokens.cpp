#include "marketing/messages/MessageTokens.h"

#include <charconv>

#include "base/Encoding.h"

namespace pino {

std::string ReplaceTokens(std::string_view message, const std::function<std::string(const std::string&)>& write) {
    std::string result;
    for (std::size_t start; (start = message.find("$[")) != message.npos;) {
        // At least one character, which may be a bracket itself; never over the end of a line.
        const std::size_t content = start + 2;
        const std::size_t end = message.find_first_of("]\n", content + 1);
        const bool isToken = end != message.npos && message[end] == ']' && message[content] != '\n';
        result += message.substr(0, isToken ? start : content);
        if (isToken) result += write(DecodeEntities(message.substr(content, end - content)));
        message.remove_prefix(isToken ? end + 1 : content);
    }
    return result.append(message);
}

std::map<std::string, std::string> ReadTokenParameters(std::string_view content) {
    std::map<std::string, std::string> parameters;
    for (bool isLast = false; !isLast;) {
        const std::size_t end = content.find('&');
        isLast = end == content.npos;
        const std::string_view pair = content.substr(0, end);
        if (!isLast) content.remove_prefix(end + 1);
        const std::size_t split = pair.find('=');
        std::string_view value = split == pair.npos ? "" : pair.substr(split + 1);
        parameters.emplace(pair.substr(0, split), value.substr(0, value.find('=')));
    }
    return parameters;
}

std::string DecodeEntities(std::string_view text) {
    static const std::map<std::string_view, std::string_view> names{
        {"amp", "&"}, {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00a0"}, {"euro", "€"},
        {"auml", "ä"}, {"ouml", "ö"}, {"uuml", "ü"}, {"Auml", "Ä"}, {"Ouml", "Ö"}, {"Uuml", "Ü"}, {"szlig", "ß"}};
    std::string result;
    while (!text.empty()) {
        const std::size_t start = std::min(text.find('&'), text.size());
        result += text.substr(0, start);
        text.remove_prefix(start);
        const std::size_t end = text.find(';');
        if (text.empty() || end == text.npos) break;
        std::string_view name = text.substr(1, end - 1);
        std::string character;
        if (const auto found = names.find(name); found != names.end()) {
            character = found->second;
        } else if (name.starts_with('#')) {
            const bool isHex = name.size() > 1 && (name[1] | 32) == 'x';
            name.remove_prefix(isHex ? 2 : 1);
            std::uint32_t code = 0;
            const auto read = std::from_chars(name.data(), name.data() + name.size(), code, isHex ? 16 : 10);
            if (read.ptr == name.data() + name.size() && code > 0 && code < 0x110000)
                character = FromCodePoints(std::u32string(1, char32_t(code)));
        }
        if (character.empty()) {
            result += '&';
            text.remove_prefix(1);
        } else {
            result += character;
            text.remove_prefix(end + 1);
        }
    }
    return result += text;
}

} // namespace pino
