/*
 * Gives cards their rank, their points and their place in a hand, where CompareInHand goes by suit
 * first and by Rank within a suit.
 */
#include "game/rules/Cards.h"

#include <algorithm>

#include "game/rules/Table.h"

namespace pino::rules {

int Rank(CardValue value) {
    if (value == CardValue::ACE) return 15;
    // KING is 13 in the enum, so 14 and 15 lift the ten and the ace above it.
    if (value == CardValue::TEN) return 14;
    return static_cast<int>(value);
}

int CardPoints(CardValue value, RuleSet rules) {
    const bool isAmerican = rules.IsAmerican();
    switch (value) {
        case CardValue::ACE:
            return isAmerican ? 10 : 11;
        case CardValue::TEN:
            return 10;
        case CardValue::KING:
            return isAmerican ? 10 : 4;
        case CardValue::QUEEN:
            return isAmerican ? 0 : 3;
        case CardValue::JACK:
            return isAmerican ? 0 : 2;
        default:
            return 0;
    }
}

int CardPoints(std::span<const CardFace> cards, RuleSet rules) {
    int points = 0;
    for (const CardFace card : cards) points += CardPoints(card.value, rules);
    return points;
}

int CompareInHand(CardFace x, CardFace y, CardSuit trump, const SuitOrder& suits) {
    // Subtracted in reverse so that the higher card stands first: ace against king gives 13 - 15 =
    // -2.
    if (x.suit == y.suit) return Rank(y.value) - Rank(x.value);
    const auto place = [&](CardSuit suit) {
        if (suit == trump) return 0;
        if (suit == CardSuit::BLANK) return 1; // face down
        // A suit that is not listed gets 6 and goes last.
        return 2 + static_cast<int>(std::find(suits.begin(), suits.end(), suit) - suits.begin());
    };
    return place(x.suit) - place(y.suit);
}

} // namespace pino::rules
