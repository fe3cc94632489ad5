/*
 * Finds the "$[...]" tokens in a message and helps to read what is in them. ReplaceTokens cuts the
 * message at each token, decodes the HTML entities of its content and lets the caller's function
 * write the replacement. That function can split the content with ReadTokenParameters, which
 * expects plain "&" signs and so relies on the decoding before it. Malformed input raises no
 * error: an unclosed token or an unknown entity stays in the text as it was.
 */
#include "marketing/messages/MessageTokens.h"

#include <charconv>

#include "base/Encoding.h"

namespace pino {

namespace {

// 0 for none.
std::uint32_t CodeOf(std::string_view entity) {
    // The position is the code: "auml" is at index 68, and 0xA0 + 68 is 0xE4. Names must therefore
    // keep their order.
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
    // 0xA0 to 0xFF are 96 codes; a name lost or added would shift all those behind it.
    static_assert(std::size(fromSpace) == 96);
    // Codes outside that run need their own numbers. Names are case-sensitive here as in the
    // array: "dagger" and "Dagger" are two characters.
    static const std::map<std::string_view, std::uint32_t> others{
        {"quot", '"'}, {"amp", '&'}, {"apos", '\''}, {"lt", '<'}, {"gt", '>'}, {"OElig", 0x152}, {"oelig", 0x153},
        {"Scaron", 0x160}, {"scaron", 0x161}, {"Yuml", 0x178}, {"fnof", 0x192}, {"circ", 0x2C6}, {"tilde", 0x2DC},
        {"Alpha", 0x391}, {"Beta", 0x392}, {"Gamma", 0x393}, {"Delta", 0x394}, {"Epsilon", 0x395}, {"Zeta", 0x396},
        {"Eta", 0x397}, {"Theta", 0x398}, {"Iota", 0x399}, {"Kappa", 0x39A}, {"Lambda", 0x39B}, {"Mu", 0x39C},
        {"Nu", 0x39D}, {"Xi", 0x39E}, {"Omicron", 0x39F}, {"Pi", 0x3A0}, {"Rho", 0x3A1}, {"Sigma", 0x3A3},
        {"Tau", 0x3A4}, {"Upsilon", 0x3A5}, {"Phi", 0x3A6}, {"Chi", 0x3A7}, {"Psi", 0x3A8}, {"Omega", 0x3A9},
        {"alpha", 0x3B1}, {"beta", 0x3B2}, {"gamma", 0x3B3}, {"delta", 0x3B4}, {"epsilon", 0x3B5}, {"zeta", 0x3B6},
        {"eta", 0x3B7}, {"theta", 0x3B8}, {"iota", 0x3B9}, {"kappa", 0x3BA}, {"lambda", 0x3BB}, {"mu", 0x3BC},
        {"nu", 0x3BD}, {"xi", 0x3BE}, {"omicron", 0x3BF}, {"pi", 0x3C0}, {"rho", 0x3C1}, {"sigmaf", 0x3C2},
        {"sigma", 0x3C3}, {"tau", 0x3C4}, {"upsilon", 0x3C5}, {"phi", 0x3C6}, {"chi", 0x3C7}, {"psi", 0x3C8},
        {"omega", 0x3C9}, {"thetasym", 0x3D1}, {"upsih", 0x3D2}, {"piv", 0x3D6}, {"ensp", 0x2002}, {"emsp", 0x2003},
        {"thinsp", 0x2009}, {"zwnj", 0x200C}, {"zwj", 0x200D}, {"lrm", 0x200E}, {"rlm", 0x200F}, {"ndash", 0x2013},
        {"mdash", 0x2014}, {"lsquo", 0x2018}, {"rsquo", 0x2019}, {"sbquo", 0x201A}, {"ldquo", 0x201C},
        {"rdquo", 0x201D}, {"bdquo", 0x201E}, {"dagger", 0x2020}, {"Dagger", 0x2021}, {"bull", 0x2022},
        {"hellip", 0x2026}, {"permil", 0x2030}, {"prime", 0x2032}, {"Prime", 0x2033}, {"lsaquo", 0x2039},
        {"rsaquo", 0x203A}, {"oline", 0x203E}, {"frasl", 0x2044}, {"euro", 0x20AC}, {"image", 0x2111},
        {"weierp", 0x2118}, {"real", 0x211C}, {"trade", 0x2122}, {"alefsym", 0x2135}, {"larr", 0x2190},
        {"uarr", 0x2191}, {"rarr", 0x2192}, {"darr", 0x2193}, {"harr", 0x2194}, {"crarr", 0x21B5}, {"lArr", 0x21D0},
        {"uArr", 0x21D1}, {"rArr", 0x21D2}, {"dArr", 0x21D3}, {"hArr", 0x21D4}, {"forall", 0x2200}, {"part", 0x2202},
        {"exist", 0x2203}, {"empty", 0x2205}, {"nabla", 0x2207}, {"isin", 0x2208}, {"notin", 0x2209}, {"ni", 0x220B},
        {"prod", 0x220F}, {"sum", 0x2211}, {"minus", 0x2212}, {"lowast", 0x2217}, {"radic", 0x221A}, {"prop", 0x221D},
        {"infin", 0x221E}, {"ang", 0x2220}, {"and", 0x2227}, {"or", 0x2228}, {"cap", 0x2229}, {"cup", 0x222A},
        {"int", 0x222B}, {"there4", 0x2234}, {"sim", 0x223C}, {"cong", 0x2245}, {"asymp", 0x2248}, {"ne", 0x2260},
        {"equiv", 0x2261}, {"le", 0x2264}, {"ge", 0x2265}, {"sub", 0x2282}, {"sup", 0x2283}, {"nsub", 0x2284},
        {"sube", 0x2286}, {"supe", 0x2287}, {"oplus", 0x2295}, {"otimes", 0x2297}, {"perp", 0x22A5}, {"sdot", 0x22C5},
        {"lceil", 0x2308}, {"rceil", 0x2309}, {"lfloor", 0x230A}, {"rfloor", 0x230B}, {"lang", 0x2329},
        {"rang", 0x232A}, {"loz", 0x25CA}, {"spades", 0x2660}, {"clubs", 0x2663}, {"hearts", 0x2665},
        {"diams", 0x2666}};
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
        // The search begins one character late, so in "$[]]" the first bracket is the content and
        // the second the end.
        const std::size_t end = message.find_first_of("]\n", content + 1);
        // The search skipped the first character, so a line break there needs its own test. The
        // test for npos comes first because nothing may follow "$[" at all.
        const bool isToken = end != message.npos && message[end] == ']' && message[content] != '\n';
        // Without a token the "$[" itself is copied as text and the search goes on behind it:
        // "a$[b" first yields "a$[", and the "b" follows at the end.
        result += message.substr(0, isToken ? start : content);
        if (isToken) result += write(DecodeEntities(message.substr(content, end - content)));
        message.remove_prefix(isToken ? end + 1 : content);
    }
    return result.append(message);
}

// Runs at least once, so empty content gives one pair with an empty name and an empty value. The
// same happens behind a trailing "&".
std::map<std::string, std::string> ReadTokenParameters(std::string_view content) {
    std::map<std::string, std::string> parameters;
    for (bool isLast = false; !isLast;) {
        const std::size_t end = content.find('&');
        isLast = end == content.npos;
        const std::string_view pair = content.substr(0, end);
        if (!isLast) content.remove_prefix(end + 1);
        const std::size_t split = pair.find('=');
        std::string_view value = split == pair.npos ? "" : pair.substr(split + 1);
        // The first of two equal names wins: "a=1&a=2" gives 1. A value ends at a second "=", so
        // "a=b=c" gives "b".
        parameters.emplace(pair.substr(0, split), value.substr(0, value.find('=')));
    }
    return parameters;
}

// Goes through the text once and never reads its own output again: "&amp;lt;" becomes "&lt;" and
// stays that way.
std::string DecodeEntities(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        // Without another "&" the whole rest is copied, and the loop ends on the empty text below.
        const std::size_t start = std::min(text.find('&'), text.size());
        result += text.substr(0, start);
        text.remove_prefix(start);
        const std::size_t end = text.find(';');
        // No entity can be complete without a semicolon, so the rest is appended unchanged after
        // the loop.
        if (text.empty() || end == text.npos) break;
        std::string_view name = text.substr(1, end - 1);
        // For numeric entities this gives 0, as no name in the tables begins with "#". The reading
        // below relies on that 0.
        std::uint32_t code = CodeOf(name);
        if (name.starts_with('#')) {
            // Setting bit 32 turns "X" into "x", so "&#XE4;" is read like "&#xe4;".
            const bool isHex = name.size() > 1 && (name[1] | 32) == 'x';
            name.remove_prefix(isHex ? 2 : 1);
            // With no digits, or a number too large for 32 bits, from_chars leaves code at 0,
            // which means no character.
            const auto read = std::from_chars(name.data(), name.data() + name.size(), code, isHex ? 16 : 10);
            const bool isHalf = code >= 0xD800 && code < 0xE000; // of a pair: no character
            // Digits must fill the name to its end, so "&#12a;" is refused. 0x10FFFF is the last
            // code point of Unicode.
            if (read.ptr != name.data() + name.size() || isHalf || code >= 0x110000) code = 0;
        }
        // Only the "&" is passed over, not all up to the semicolon, because a real entity may
        // begin in between: in "a & b &lt; c" the first "&" finds the semicolon of the second, yet
        // "&lt;" is still decoded.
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
