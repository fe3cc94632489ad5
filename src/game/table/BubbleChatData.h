#pragma once
#include <string>

#include "game/table/CardPlayer.h"

namespace pino {

enum class BubbleType {
    SYSTEM, // what the game says in a player's name, such as a bid
    USER
};

// A speech bubble at a seat.
struct BubbleChatData {
    CardPlayerPtr sender;
    std::string message; // literal text
    BubbleType type = BubbleType::USER;
};

} // namespace pino
