/*
 * Describes a move as text, with -1 for a pile that is not set, and picks cards from either end of
 * a pile.
 */
#include "game/cards/CardMove.h"

#include <algorithm>
#include <fmt/format.h>

namespace pino {

std::string CardMove::ToString() const {
    return fmt::format("{} cards from {} to {}", cards.size(), source ? source->id : -1,
                       target ? target->id : -1);
}

// The result is a copy, so the pile stays as it is; a negative count gives no cards.
Cards FirstCards(const CardStack& stack, int count) {
    const Cards& cards = stack.GetCards();
    return {cards.begin(), cards.begin() + std::clamp<int>(count, 0, cards.size())};
}

Cards LastCards(const CardStack& stack, int count) {
    const Cards& cards = stack.GetCards();
    return {cards.end() - std::clamp<int>(count, 0, cards.size()), cards.end()};
}

} // namespace pino
