#pragma once
#include <string_view>

#include "game/rules/Cards.h"

namespace pino {

// "AH TD 7C": value and suit by their English letters.
inline std::vector<CardFace> Faces(std::string_view text) {
    constexpr std::string_view values = ".A23456789TJQK", suits = ".DHSC";
    std::vector<CardFace> cards;
    for (std::size_t i = 0; i + 1 < text.size(); i += 3)
        cards.push_back(
            {static_cast<CardSuit>(suits.find(text[i + 1])), static_cast<CardValue>(values.find(text[i]))});
    return cards;
}

} // namespace pino
