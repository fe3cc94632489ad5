#pragma once
#include <string>

#include "game/cards/CardOrder.h"

namespace pino {

// What the table's model asks of the rest of the client. Bound where user, connection and settings are known.
class ITableSurroundings {
public:
    virtual ~ITableSurroundings() = default;
    virtual std::string UserId() const = 0;
    virtual void CountRound() = 0; // one more that the user has played
    // Counted requests to the game server start again from 0.
    virtual void ResetMessageCounter() = 0;
    virtual float ChipsTribute() const = 0; // the house's share of each pot
    virtual CardSortMode SortMode() const = 0;
};

} // namespace pino
