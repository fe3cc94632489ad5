#pragma once
#include <memory>
#include <string_view>

#include "game/cards/Card.h"
#include "game/rules/Table.h"

namespace pino {

// How the player wants his hand sorted.
enum class CardSortMode { ALTERNATE_COLORS, NORMAL, RANDOM };

// The stored setting "suitOrder".
CardSortMode ToCardSortMode(std::string_view suitOrder);
std::string_view ToSuitOrder(CardSortMode mode);
const rules::SuitOrder& SuitsInOrder(CardSortMode mode);

// Keeps a pile sorted. Of two copies of a card the younger one stands first.
class CardOrder {
public:
    virtual ~CardOrder() = default;
    // Negative when x stands before y.
    int Compare(const Card& x, const Card& y) const;

private:
    virtual int CompareFaces(CardFace x, CardFace y) const = 0;
};

// The order of a hand: trump first. One object for each trump, so a new sort mode holds for all piles at once.
std::shared_ptr<const CardOrder> HandOrder(PinoGameType game, CardSortMode mode);

} // namespace pino
