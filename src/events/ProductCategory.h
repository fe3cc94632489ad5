#pragma once

namespace pino {

// The shelves of the shop. The service sends these numbers.
enum class ProductCategory {
    NONE = 0,
    PREMIUM = 1,
    CHIP = 3,
    RESET = 4,
    DECK = 5,
    CHEST = 6,
    SPECIAL = 7,
    FOR_A_FRIEND = 8,
    REWARD = 9,
    MISC = 10,
    SPINS = 100
};

} // namespace pino
