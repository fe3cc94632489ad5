/*
 * Converts bytes and text between Base64, hexadecimal digits, URL escapes and Unicode forms. What
 * deals with UTF-8 rests on CharacterLength, which checks a single character at the start of a
 * text. Counting, cutting and cleaning step over a wrong byte as one character, so they get on
 * with any input, while IsUtf8 stops there. Functions that return a view cut it from their
 * argument, which has to outlive it.
 */
#include "base/Encoding.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

namespace pino {

namespace {

constexpr std::string_view base64Alphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
// Real values end at 63, so this cannot be mistaken for one.
constexpr std::uint8_t notInAlphabet = 0xff;

// One entry for each possible byte, so a lookup needs no check of its range. The URL-safe letters
// share the values of the two they replace, which lets one table read both alphabets.
constexpr auto base64Values = [] {
    std::array<std::uint8_t, 256> values{};
    values.fill(notInAlphabet);
    for (std::size_t i = 0; i < base64Alphabet.size(); ++i)
        values[std::uint8_t(base64Alphabet[i])] = std::uint8_t(i);
    values['-'] = values['+'];
    values['_'] = values['/'];
    return values;
}();

// Gives -1 for anything else, so callers must check before they combine two digits.
int HexValue(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
    return -1;
}

// Length of the character that begins here, 0 when it is not one.
std::size_t CharacterLength(std::string_view text) {
    // The text must not be empty. The cast matters because char may be signed, and bytes from 0x80
    // on would compare as negative.
    const auto byte = [&](std::size_t i) { return std::uint8_t(text[i]); };
    const std::uint8_t first = byte(0);
    if (first < 0x80) return 1;
    const std::size_t length = first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : 2;
    // 0x80 to 0xbf only continue a character, 0xc0 and 0xc1 could only begin one that is longer
    // than needed, and nothing valid begins above 0xf4. A character cut off by the end of the text
    // is wrong too.
    if (first < 0xc2 || first > 0xf4 || text.size() < length) return 0;
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xc0) != 0x80) return 0;
    }
    // Longer than needed, half of a surrogate pair, beyond the last code point.
    if ((first == 0xe0 && byte(1) < 0xa0) || (first == 0xed && byte(1) > 0x9f) ||
        (first == 0xf0 && byte(1) < 0x90) || (first == 0xf4 && byte(1) > 0x8f)) {
        return 0;
    }
    return length;
}

// Calls use(length) for each character, which ends the walk by returning false. A wrong byte is a character.
template <class F>
void ForEachCharacter(std::string_view text, F use) {
    while (!text.empty()) {
        // At least 1, or a wrong byte would keep the walk in place for ever.
        const std::size_t length = std::max<std::size_t>(CharacterLength(text), 1);
        if (!use(length)) return;
        text.remove_prefix(length);
    }
}

// Four bytes are used from U+10000 on, exactly where UTF-16 needs a pair. A wrong byte counts 1,
// as does the U+FFFD that replaces it.
std::size_t Utf16Units(std::size_t length) {
    return length == 4 ? 2 : 1;
}

} // namespace

std::string EncodeBase64(std::string_view bytes) {
    std::string text;
    // Four letters for each group of three that is begun: 4 bytes make (4 + 2) / 3 * 4 = 8.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(bytes.size() - i, 3);
        std::uint32_t group = 0;
        // Bytes missing in the last group count as zero, so that the shifts below stay the same.
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < count ? std::uint8_t(bytes[i + k]) : 0u);
        for (std::size_t k = 0; k < 4; ++k) {
            // A group of count bytes fills count + 1 letters: one byte gives two letters and "==",
            // two give three and "=".
            text += k <= count ? base64Alphabet[group >> (18 - 6 * k) & 63] : '=';
        }
    }
    return text;
}

std::string DecodeBase64(std::string_view text) {
    // Fill is taken off only where it completes a group of four. In "QQ=" it stays, and is refused
    // below as a letter outside the alphabet.
    if (text.size() % 4 == 0) {
        for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
    }
    // A single letter left over has 6 bits, too few for a byte.
    if (text.size() % 4 == 1) throw std::invalid_argument("Base64 of an impossible length");
    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    std::uint32_t group = 0;
    int bits = 0;
    for (const char letter : text) {
        const std::uint8_t value = base64Values[std::uint8_t(letter)];
        if (value == notInAlphabet) throw std::invalid_argument("not Base64");
        // Old bits run out at the top without harm, as at most 12 are still wanted. "QUI" has the
        // values 16, 20 and 8: after two letters 12 bits give 65, an A, and 4 remain; the third
        // makes them 10 and gives 66, a B. The last 2 bits are dropped.
        group = group << 6 | value;
        bits += 6;
        if (bits >= 8) {
            bits -= 8;
            bytes += char(group >> bits & 0xff);
        }
    }
    return bytes;
}

std::string DecodeBase64Text(std::string_view text) {
    return CleanUtf8(DecodeBase64(text));
}

std::string ToHex(std::string_view bytes) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        // Without the cast a negative char would give a negative index.
        text += digits[std::uint8_t(byte) >> 4];
        text += digits[std::uint8_t(byte) & 15];
    }
    return text;
}

std::string EscapeUrl(std::string_view text) {
    static constexpr std::string_view kept = "-_.~()*";
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text) {
        const bool isPlain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
                             (letter >= '0' && letter <= '9') || kept.find(letter) != kept.npos;
        // Works on bytes, so a character of several bytes becomes several escapes: é is %C3%A9.
        if (isPlain)
            escaped += letter;
        else
            escaped.append({'%', digits[std::uint8_t(letter) >> 4], digits[std::uint8_t(letter) & 15]});
    }
    return escaped;
}

std::string UnescapeUrl(std::string_view text, char plus) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A percent sign without two hexadecimal digits behind it, as in "5%" or "%zz", stays as
        // it is.
        if (text[i] == '%' && i + 2 < text.size() && HexValue(text[i + 1]) >= 0 &&
            HexValue(text[i + 2]) >= 0) {
            // Added directly, so that an escaped plus, %2B, stays a plus whatever the caller wants
            // for a bare one.
            plain += char(HexValue(text[i + 1]) << 4 | HexValue(text[i + 2]));
            i += 2;
        } else {
            plain += text[i] == '+' ? plus : text[i];
        }
    }
    return plain;
}

std::string ToLower(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c = char(c + ('a' - 'A'));
    return text;
}

std::string ToUpper(std::string text) {
    // Bytes of longer characters lie outside this range, so UTF-8 stays intact.
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c = char(c - ('a' - 'A'));
    return text;
}

std::string_view ReadDecimal(std::string_view text, double& number) {
    // Not every standard library has std::from_chars for these, and strtod also takes spaces, "nan" and "0x1".
    const std::string beginning(text.substr(0, std::min(text.find_first_not_of("0123456789+-.eE"), text.size())));
    // strtod would accept a leading plus. The number keeps its old value on this way out.
    if (beginning.empty() || beginning.front() == '+') return text;
    char* end = nullptr;
    number = std::strtod(beginning.c_str(), &end);
    // Where strtod finds no number, end stays at the beginning and the whole text goes back. Of
    // "12-3" it reads 12 and leaves "-3".
    return text.substr(std::size_t(end - beginning.c_str()));
}

bool IsUtf8(std::string_view text) {
    while (!text.empty()) {
        // Most texts are plain: eight letters at a time.
        std::uint64_t block;
        while (text.size() >= sizeof block) {
            // Copied because the text may begin at any address, which a direct read of eight bytes
            // might not allow.
            std::memcpy(&block, text.data(), sizeof block);
            // The top bit of a byte is set only outside ASCII; one such byte sends the block to
            // the slower check.
            if (block & 0x8080808080808080u) break;
            text.remove_prefix(sizeof block);
        }
        // The blocks may have used up the text, and CharacterLength needs a first byte.
        if (text.empty()) return true;
        const std::size_t length = CharacterLength(text);
        if (length == 0) return false;
        text.remove_prefix(length);
    }
    return true;
}

std::string CleanUtf8(std::string_view text) {
    // Valid text is copied in one go.
    if (IsUtf8(text)) return std::string(text);
    std::string clean;
    while (!text.empty()) {
        // After a wrong byte the next one is tried as a new beginning: e2 82 41 becomes two U+FFFD
        // and an A.
        const std::size_t length = CharacterLength(text);
        if (length == 0)
            clean += "\uFFFD";
        else
            clean += text.substr(0, length);
        text.remove_prefix(std::max<std::size_t>(length, 1));
    }
    return clean;
}

std::size_t CountCharacters(std::string_view text) {
    std::size_t count = 0;
    ForEachCharacter(text, [&](std::size_t) { return ++count, true; });
    return count;
}

std::size_t CountUtf16(std::string_view text) {
    std::size_t units = 0;
    ForEachCharacter(text, [&](std::size_t length) { return units += Utf16Units(length), true; });
    return units;
}

std::string_view FirstCharacters(std::string_view text, std::size_t count) {
    std::size_t end = 0;
    ForEachCharacter(text, [&](std::size_t length) {
        // Asked before the character is added, so a count of 0 gives an empty text.
        if (count == 0) return false;
        --count;
        end += length;
        return true;
    });
    return text.substr(0, end);
}

std::string ShortName(std::string_view text, std::size_t count) {
    std::string line;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view rest = text.substr(i, 4);
        // Setting bit 32 makes the letters lower case, so <BR> matches too. With the step of the
        // loop, 3 more skips all four characters.
        if (rest.size() == 4 && rest[0] == '<' && (rest[1] | 32) == 'b' && (rest[2] | 32) == 'r' && rest[3] == '>') i += 3;
        else if (text[i] != '\n' && text[i] != '\r') line += text[i];
    }
    // Cut after the breaks are gone, so they take nothing from the count.
    line.resize(FirstCharacters(line, count).size());
    // When only spaces are left, npos + 1 is 0 and the whole line goes.
    line.erase(line.find_last_not_of(' ') + 1); // where it was cut
    return line;
}

std::string_view FirstUtf16(std::string_view text, std::size_t units) {
    std::size_t end = 0;
    ForEachCharacter(text, [&](std::size_t length) {
        // Ends at the first character that does not fit, even if a smaller one follows: of two
        // emoji, 3 units keep one.
        if (units < Utf16Units(length)) return false;
        units -= Utf16Units(length);
        end += length;
        return true;
    });
    return text.substr(0, end);
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string characters;
    // There are never more characters than bytes, so this is enough.
    characters.reserve(text.size());
    while (!text.empty()) {
        const std::size_t length = CharacterLength(text);
        // The mask keeps the bits of the first byte that belong to the character: 0x1F, 0x0F or
        // 0x07 for two, three or four bytes. For é, c3 a9, that is 3, then 3 << 6 | 0x29 = 0xE9.
        char32_t character = length == 0 ? 0xFFFD : std::uint8_t(text[0]) & (length == 1 ? 0x7F : 0x7F >> length);
        for (std::size_t i = 1; i < length; ++i) character = character << 6 | (text[i] & 0x3F);
        characters += character;
        text.remove_prefix(std::max<std::size_t>(length, 1));
    }
    return characters;
}

std::string FromCodePoints(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    for (const char32_t c : characters) {
        if (c < 0x80) {
            add(c);
            continue;
        }
        // The first byte tells the length and holds the highest bits; each later one holds six
        // more. U+20AC becomes e2 82 ac.
        if (c < 0x800) {
            add(0xC0 | c >> 6);
        } else {
            if (c < 0x10000) add(0xE0 | c >> 12);
            else add(0xF0 | c >> 18), add(0x80 | (c >> 12 & 0x3F));
            add(0x80 | (c >> 6 & 0x3F));
        }
        add(0x80 | (c & 0x3F));
    }
    return text;
}

void ReplaceAll(std::string& text, std::string_view old, std::string_view by) {
    std::string made;
    std::size_t written = 0;
    // The search goes on behind the match in the old text, so what was put in is not searched
    // again: "a" can become "aa".
    for (std::size_t at; (at = text.find(old, written)) != text.npos; written = at + old.size())
        made.append(text, written, at - written).append(by);
    text = made.append(text, written);
}

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    const std::size_t begin = text.find_first_not_of(blanks);
    // For a text of blanks alone there is no beginning to reckon from.
    if (begin == text.npos) return {};
    return text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

} // namespace pino
