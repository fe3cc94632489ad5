/*
 * Rates cards by simple scores, without thinking through any tricks. LeastUseful and
 * BestForPartner take one card after the other, and each choice changes the scores for the next.
 * BestTrump tries every suit as trump and compares what the melds and the trumps would be worth.
 */
#include "practice/table/HandSense.h"

#include <algorithm>

#include "practice/table/CardPile.h"

namespace pino::practice {

namespace {

// How much the hand would miss each card.
std::vector<double> UseOfCards(std::span<const CardFace> hand, rules::MeldRules rules) {
    // The scores stand in the order of the hand, because the melds below name their cards by
    // position.
    const CardPile pile(hand);
    std::vector<double> use;
    for (const CardFace card : hand) {
        const int suit = SuitIndex(card.suit), rank = RankIndex(KindOf(card));
        const int length = static_cast<int>(
            std::count_if(hand.begin(), hand.end(), [&](CardFace other) { return other.suit == card.suit; }));
        if (card.suit == rules.trump) {
            use.push_back(40 + 5 * rank);
        } else if (card.value == CardValue::ACE) {
            use.push_back(30);
        } else {
            // Points that others would take are safer aside, and a suit that is gone can be trumped.
            const bool isCovered = pile.Has(suit * RANKS + 5);
            // In a suit of three cards, a card worth 10 gets 9 - 10 = -1 when it is not covered
            // and 9 when it is.
            use.push_back(3 * length - (isCovered ? 0 : rules::CardPoints(card.value, rules.isAmerican)));
        }
    }
    // A card that serves in two melds gets the points of both, so it is given up last.
    for (const rules::Meld& meld : rules::BestMelds(hand, rules))
        for (const int position : meld.cards) use[position] += meld.points;
    return use;
}

} // namespace

std::vector<CardFace> LeastUseful(std::vector<CardFace> hand, int count, rules::MeldRules rules) {
    std::vector<CardFace> chosen;
    while (count-- > 0) {
        // Reckoned again for each card, since the last one may have broken a meld or shortened a
        // suit. The count must not exceed the hand: there is no least of nothing.
        const std::vector<double> use = UseOfCards(hand, rules);
        const auto least = hand.begin() + (std::min_element(use.begin(), use.end()) - use.begin());
        chosen.push_back(*least);
        hand.erase(least);
    }
    return chosen;
}

std::vector<CardFace> BestForPartner(std::vector<CardFace> hand, int count, rules::MeldRules rules) {
    std::vector<CardFace> chosen;
    const auto help = [&](CardFace card) {
        const int rank = RankIndex(KindOf(card));
        // Looks at what was already chosen: a first trump of rank 5 gets 125, a second one 65,
        // still more than an ace.
        const bool isSecond = std::find(chosen.begin(), chosen.end(), card) != chosen.end();
        // A run needs one of each.
        if (card.suit == rules.trump) return 100 + 5 * rank - (isSecond ? 60 : 0);
        if (card.value == CardValue::ACE) return 60 - (isSecond ? 20 : 0);
        const bool isPinochle = card == CardFace{CardSuit::SPADES, CardValue::QUEEN} ||
                                card == CardFace{CardSuit::DIAMONDS, CardValue::JACK};
        return isPinochle ? 20 : rank;
    };
    while (count-- > 0) {
        const auto best = std::max_element(hand.begin(), hand.end(),
                                           [&](CardFace a, CardFace b) { return help(a) < help(b); });
        chosen.push_back(*best);
        hand.erase(best);
    }
    return chosen;
}

int BestMeldPoints(std::span<const CardFace> hand, rules::MeldRules rules) {
    int points = 0;
    for (const rules::Meld& meld : rules::BestMelds(hand, rules)) points += meld.points;
    return points;
}

CardSuit BestTrump(std::span<const CardFace> hand, bool isAmerican) {
    CardSuit best = CardSuit::BLANK;
    // Below any real value, so the first suit is taken whatever it is worth.
    int highest = -1;
    for (const CardSuit suit : SUITS) {
        int value = BestMeldPoints(hand, {suit, isAmerican});
        // A trump of rank 5 adds 25 and one of rank 0 adds 15, so length counts beside the melds.
        for (const CardFace card : hand)
            if (card.suit == suit) value += 15 + 2 * RankIndex(KindOf(card));
        // On a tie the earlier suit stays.
        if (value <= highest) continue;
        highest = value;
        best = suit;
    }
    return best;
}

} // namespace pino::practice
