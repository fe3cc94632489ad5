#include "marketing/messages/MessageTokens.h"

#include <charconv>

#include "base/Encoding.h"

namespace pino {

namespace {

// 0 for none.
std::uint32_t CodeOf(std::string_view entity) {
    static constexpr std::string_view fromSpace[] = {
        // one after the other, from 0xA0
        "nbsp",   "iexcl",  "cent",   "pound",  "curren", "yen",    "brvbar", "sect",   "uml",    "copy",
        "ordf",   "laquo",  "not",    "shy",    "reg",    "macr",   "deg",    "plusmn", "sup2",   "sup3",
        "acute",  "micro",  "para",   "middot", "cedil",  "sup1",   "ordm",   "raquo",  "frac14", "frac12",
        "frac34", "iquest", "Agrave", "Aacute", "Acirc",  "Atilde", "Auml",   "Aring",  "AElig",  "Ccedil",
        "Egrave", "Eacute", "Ecirc",  "Euml",   "Igrave", "Iacute", "Icirc",  "Iuml",   "ETH",    "Ntilde",
        "Ograve", "Oacute", "Ocirc",  "Otilde", "Ouml",   "times",  "Oslash", "Ugrave", "Uacute", "Ucirc",
        "Uuml",   "Yacute", "THORN",  "szlig",  "agrave", "aacute", "acirc",  "atilde", "auml",   "aring",
        "aelig",  "ccedil", "egrave", "eacute", "ecirc",  "euml",   "igrave", "iacute", "icirc",  "iuml",
        "eth",    "ntilde", "ograve", "oacute", "ocirc",  "otilde", "ouml",   "divide", "oslash", "ugrave",
        "uacute", "ucirc",  "uuml",   "yacute", "thorn",  "yuml"};
    static_assert(std::size(fromSpace) == 96);
    static const std::map<std::string_view, std::uint32_t> others{
        {"amp", '&'},       {"lt", '<'},       {"gt", '>'},       {"quot", '"'},     {"apos", '\''},
        {"euro", 0x20AC},   {"ndash", 0x2013}, {"mdash", 0x2014}, {"lsquo", 0x2018}, {"rsquo", 0x2019},
        {"sbquo", 0x201A},  {"ldquo", 0x201C}, {"rdquo", 0x201D}, {"bdquo", 0x201E}, {"bull", 0x2022},
        {"hellip", 0x2026}, {"trade", 0x2122}};
    if (const auto found = others.find(entity); found != others.end()) return found->second;
    const auto found = std::ranges::find(fromSpace, entity);
    return found == std::end(fromSpace) ? 0 : 0xA0 + std::uint32_t(found - fromSpace);
}

} // namespace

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
    std::string result;
    while (!text.empty()) {
        const std::size_t start = std::min(text.find('&'), text.size());
        result += text.substr(0, start);
        text.remove_prefix(start);
        const std::size_t end = text.find(';');
        if (text.empty() || end == text.npos) break;
        std::string_view name = text.substr(1, end - 1);
        std::uint32_t code = CodeOf(name);
        if (name.starts_with('#')) {
            const bool isHex = name.size() > 1 && (name[1] | 32) == 'x';
            name.remove_prefix(isHex ? 2 : 1);
            const auto read = std::from_chars(name.data(), name.data() + name.size(), code, isHex ? 16 : 10);
            const bool isHalf = code >= 0xD800 && code < 0xE000; // of a pair: no character
            if (read.ptr != name.data() + name.size() || isHalf || code >= 0x110000) code = 0;
        }
        if (!code) {
            result += '&';
            text.remove_prefix(1);
        } else {
            result += FromCodePoints(std::u32string(1, char32_t(code)));
            text.remove_prefix(end + 1);
        }
    }
    return result += text;
}

} // namespace pino
