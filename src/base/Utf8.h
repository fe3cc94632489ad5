#pragma once
#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8. Whoever counts, cuts or walks characters does it here, so that none is ever split.
namespace pino::utf8 {

// What is no valid UTF-8 becomes U+FFFD, one for each bad byte.
std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);
void Append(std::string& text, char32_t character);

// In characters.
std::size_t Length(std::string_view text);
// The first `count` characters.
std::string First(std::string_view text, std::size_t count);
// Where a character begins, in bytes. The end of the text for all beyond the last.
std::size_t Offset(std::string_view text, std::size_t index);

} // namespace pino::utf8
