/*
 * Decides how a hand is sorted: the game gives the trump, the setting gives the order of the
 * suits, and HandOrder joins both in an object that piles hold on to. Compare adds a tie-break by
 * id to the order of the faces.
 */
#include "game/cards/CardOrder.h"

namespace pino {

// The digits are the suits' numbers less one: "3120" is clubs, hearts, spades, diamonds. Any other
// text counts as NORMAL, so RANDOM, written as "3210", comes back as NORMAL.
CardSortMode ToCardSortMode(std::string_view suitOrder) {
    return suitOrder == "3120" ? CardSortMode::ALTERNATE_COLORS : CardSortMode::NORMAL;
}

std::string_view ToSuitOrder(CardSortMode mode) {
    return mode == CardSortMode::ALTERNATE_COLORS ? "3120" : "3210";
}

const rules::SuitOrder& SuitsInOrder(CardSortMode mode) {
    using enum CardSuit;
    static constexpr rules::SuitOrder alternate = {CLUBS, HEARTS, SPADES, DIAMONDS};
    static constexpr rules::SuitOrder normal = {CLUBS, SPADES, HEARTS, DIAMONDS};
    // No setting offers it, but one that was stored may name it: any order will do, as long as it is one.
    static constexpr rules::SuitOrder random = {HEARTS, CLUBS, DIAMONDS, SPADES};
    if (mode == CardSortMode::ALTERNATE_COLORS) return alternate;
    return mode == CardSortMode::RANDOM ? random : normal;
}

int CardOrder::Compare(const Card& x, const Card& y) const {
    const int order = CompareFaces(x.Face(), y.Face());
    // Ids 3 and 7 give 4, so the card with 7 stands first.
    return order != 0 ? order : y.id - x.id;
}

namespace {

struct HandOrderOf : CardOrder {
    int CompareFaces(CardFace x, CardFace y) const override {
        return rules::CompareInHand(x, y, trump, SuitsInOrder(mode));
    }
    CardSuit trump = CardSuit::CLUBS;
    CardSortMode mode = CardSortMode::NORMAL;
};

} // namespace

std::shared_ptr<const CardOrder> HandOrder(PinoGameType game, CardSortMode mode) {
    static const auto orders = [] {
        std::array<std::shared_ptr<HandOrderOf>, 4> made;
        for (std::size_t i = 0; i < made.size(); ++i) {
            made[i] = std::make_shared<HandOrderOf>();
            // SUITS must run in the enum's order, because the lookup below uses the trump's number
            // less one.
            made[i]->trump = SUITS[i];
        }
        return made;
    }();
    const CardSuit trump = rules::TrumpOf(game);
    // Without trump the clubs stand first.
    const auto& order = orders[static_cast<int>(trump == CardSuit::BLANK ? CardSuit::CLUBS : trump) - 1];
    // Piles sorted earlier may hold this same object: they follow the new mode the next time they
    // sort.
    order->mode = mode;
    return order;
}

} // namespace pino
