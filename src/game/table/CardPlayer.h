#pragma once
#include "game/cards/CardNames.h"
#include "game/cards/CardStack.h"
#include "people/PlayerInfo.h"

namespace pino {

// One seat at the table.
struct CardPlayer {
    explicit CardPlayer(std::shared_ptr<PlayerInfo> anInfo, int aSeat = 0)
        : info(std::move(anInfo)), seat(aSeat) {}

    std::shared_ptr<PlayerInfo> info;
    int seat; // in the server's order
    int team = 0;
    int points = 0;
    int rank = 0; // at the end of the table
    bool isMe = false;
    HandType handType = HandType::NONE;
    // Owned by the table's model.
    CardStack* hand = nullptr;
    CardStack* prewon = nullptr;
    CardStack* won = nullptr;
};

using CardPlayerPtr = std::shared_ptr<CardPlayer>;
using CardPlayers = std::vector<CardPlayerPtr>;

// As they are now: a seat may go to somebody else while the result is still read.
CardPlayers CopiesOf(const CardPlayers& players);

// The placing by points, each team counted once; equal points share a place.
int RankByPoints(const CardPlayers& players, const CardPlayer& player);

} // namespace pino
