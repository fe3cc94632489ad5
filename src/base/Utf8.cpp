/*
 * Converts between UTF-8 and code points, and counts in characters. Decode, Length and Offset all
 * step through Next, and First cuts where Offset says, so they agree on what one character is, bad
 * bytes included.
 */
#include "base/Utf8.h"

#include <algorithm>
#include <cstdint>

namespace pino::utf8 {

namespace {

constexpr char32_t replacement = 0xFFFD;

// Takes one character off the front.
char32_t Next(std::string_view& text) {
    const auto first = static_cast<std::uint8_t>(text.front());
    // The first byte tells the length: 0xE2 gives 3, and 0x7F >> 3 then keeps its low four bits.
    const std::size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    // The size is checked before the loop reads on, so a sequence cut off at the end reads nothing
    // beyond it.
    bool isValid = first < 0x80 || (first >= 0xC2 && first <= 0xF4 && text.size() >= length);
    for (std::size_t i = 1; isValid && i < length; ++i) {
        isValid = (text[i] & 0xC0) == 0x80;
        character = character << 6 | (text[i] & 0x3F);
    }
    // The least value for each length: 0xE0 0x80 0x80 yields 0, below 0x800, and is refused.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (!isValid || character < least[length] || character > 0x10FFFF ||
        (character >= 0xD800 && character < 0xE000)) {
        // Only one byte goes, so a good character right behind a bad byte is still found.
        text.remove_prefix(1);
        return replacement;
    }
    text.remove_prefix(length);
    return character;
}

} // namespace

std::u32string Decode(std::string_view text) {
    std::u32string result;
    result.reserve(text.size());
    while (!text.empty()) result.push_back(Next(text));
    return result;
}

void Append(std::string& text, char32_t c) {
    const auto add = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (c < 0x80) return add(c);
    if (c < 0x800) return add(0xC0 | c >> 6), add(0x80 | (c & 0x3F));
    // U+20AC takes the three-byte way: E2 82 AC.
    if (c >= 0x10000)
        add(0xF0 | c >> 18), add(0x80 | (c >> 12 & 0x3F));
    else
        add(0xE0 | c >> 12);
    add(0x80 | (c >> 6 & 0x3F)), add(0x80 | (c & 0x3F));
}

std::string Encode(std::u32string_view characters) {
    std::string result;
    result.reserve(characters.size());
    for (const char32_t c : characters) Append(result, c);
    return result;
}

std::size_t Offset(std::string_view text, std::size_t index) {
    std::string_view rest = text;
    for (; index > 0 && !rest.empty(); --index) Next(rest);
    return text.size() - rest.size();
}

std::size_t Length(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count) Next(text);
    return count;
}

std::string First(std::string_view text, std::size_t count) {
    return std::string(text.substr(0, Offset(text, count)));
}

} // namespace pino::utf8
