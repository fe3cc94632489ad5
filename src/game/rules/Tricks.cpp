/*
 * Puts the cards of a trick in one order and derives from it both who wins and what may be played.
 * LegalCards narrows the hand first by suit, then to the cards that beat the current winner, and
 * drops a step that would leave nothing. Its results are positions in the hand, not cards.
 */
#include "game/rules/Tricks.h"

namespace pino::rules {

int CompareInTrick(CardFace x, CardFace y, CardSuit trump, CardSuit led) {
    if (x.suit == y.suit) return Rank(y.value) - Rank(x.value);
    for (const CardSuit strong : {trump, led}) {
        if (x.suit == strong) return -1;
        if (y.suit == strong) return 1;
    }
    return static_cast<int>(y.suit) - static_cast<int>(x.suit); // neither can win
}

int TrickWinner(std::span<const CardFace> trick, CardSuit trump) {
    std::size_t best = 0;
    for (std::size_t i = 1; i < trick.size(); ++i)
        if (CompareInTrick(trick[i], trick[best], trump, trick[0].suit) < 0) best = i;
    return static_cast<int>(best);
}

CardSet LegalCards(std::span<const CardFace> hand, std::span<const CardFace> trick, CardSuit trump,
                   RuleSet rules) {
    const CardSet all = CardSet::All(hand.size());
    if (trick.empty()) return all;

    const auto keep = [&](CardSet cards, auto&& test) {
        CardSet kept;
        for (const int i : cards)
            if (test(hand[i])) kept.Add(i);
        return kept;
    };
    const CardSuit led = trick[0].suit;
    CardSet cards = keep(all, [&](CardFace card) { return card.suit == led; });
    if (cards.IsEmpty() && trump != CardSuit::BLANK)
        cards = keep(all, [&](CardFace card) { return card.suit == trump; });
    if (cards.IsEmpty()) return all; // nothing in the hand can beat the trick

    // Under this rule only a trump lead must be beaten: a card of the led suit, or a trump played
    // for want of one, may be lower than the best.
    if (led != trump && rules.Has(PinoRule::MUST_BEAT_TRUMP_ONLY)) return cards;
    const CardFace best = trick[TrickWinner(trick, trump)];
    const CardSet beating =
        keep(cards, [&](CardFace card) { return CompareInTrick(card, best, trump, led) < 0; });
    // Once a heart lead has been trumped, no heart in the hand beats the trick, so all of them
    // stay legal.
    return beating.IsEmpty() ? cards : beating;
}

} // namespace pino::rules
