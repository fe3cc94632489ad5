#pragma once
#include "game/rules/Table.h"

namespace pino::rules {

// The order in a trick: trump, then the led suit, each from the ace down. Negative when x is the stronger
// card, 0 for two copies of one card.
int CompareInTrick(CardFace x, CardFace y, CardSuit trump, CardSuit led);

// The position of the winning card; of two equal ones the first wins. The trick has at least one card.
int TrickWinner(std::span<const CardFace> trick, CardSuit trump);

// What may be played on the trick so far: follow suit, else play trump, and beat the trick if you can. Never
// empty while there are cards in the hand.
CardSet LegalCards(std::span<const CardFace> hand, std::span<const CardFace> trick, CardSuit trump,
                   RuleSet rules);

} // namespace pino::rules
