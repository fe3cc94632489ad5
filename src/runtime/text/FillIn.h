#pragma once
#include <string_view>

namespace pino {

// Walks a text with gaps such as {0} or {name}. `fill` gets the name and answers whether it knew it; if not,
// the gap stays as it stands. What is filled in is not searched again.
template <class OnText, class Fill>
void FillIn(std::string_view text, OnText onText, Fill fill) {
    constexpr std::string_view nameLetters =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    std::size_t written = 0;
    for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        const std::size_t close = text.find_first_not_of(nameLetters, open + 1);
        if (close == text.npos || text[close] != '}' || close == open + 1) continue;
        onText(text.substr(written, open - written));
        written = open;
        if (fill(text.substr(open + 1, close - open - 1))) written = close + 1;
    }
    onText(text.substr(written));
}

} // namespace pino
