#pragma once
#include <charconv>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace pino {

// Standard Base64 with its trailing fill.
std::string EncodeBase64(std::string_view bytes);
// Reads the standard and the URL-safe alphabet, with or without the fill. Throws std::invalid_argument.
std::string DecodeBase64(std::string_view text);
// For names and messages that other people wrote: what they decode to is made valid UTF-8.
std::string DecodeBase64Text(std::string_view text);

// Two lower-case digits for each byte.
std::string ToHex(std::string_view bytes);

// For one part of an address: a name, a value. Letters, digits and -_.~()* stay, a space becomes %20.
std::string EscapeUrl(std::string_view text);
// Forms send a space as a plus sign; elsewhere that stands for itself.
std::string UnescapeUrl(std::string_view text, char plus = ' ');

// A decimal number at the beginning of the text, such as 12 or -1.5e3. Returns what follows it; all of it when there is
// none.
std::string_view ReadDecimal(std::string_view text, double& number);

// The whole number that all of the text is, such as -12.
template <class T = int>
std::optional<T> ToWhole(std::string_view text) {
    T number = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}

void ReplaceAll(std::string& text, std::string_view old, std::string_view by);
// Of plain letters only, as in names of options and codes. Words that people read have a Culture.
std::string ToLower(std::string text);
std::string ToUpper(std::string text);
// Without blanks at its ends: phones write one behind each word that they suggest.
std::string_view Trimmed(std::string_view text);

// --- UTF-8
// Characters are code points. Limits that the service shares with other programs count UTF-16 units, where an emoji is two.

bool IsUtf8(std::string_view text);
// Each wrong byte becomes U+FFFD.
std::string CleanUtf8(std::string_view text);
std::size_t CountCharacters(std::string_view text);
std::size_t CountUtf16(std::string_view text);
// The beginning of the text; a character that does not fit whole is left out.
std::string_view FirstCharacters(std::string_view text, std::size_t count);
std::string_view FirstUtf16(std::string_view text, std::size_t units);
// For a single line with little room: without line breaks of any kind, and cut.
std::string ShortName(std::string_view text, std::size_t count = 30);
// For whoever looks at single characters. A wrong byte becomes U+FFFD.
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view characters);

} // namespace pino
