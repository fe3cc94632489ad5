/*
 * Copies seats, though info and the piles stay shared with the originals, and works out placings.
 */
#include "game/table/CardPlayer.h"

#include <set>

namespace pino {

CardPlayers CopiesOf(const CardPlayers& players) {
    CardPlayers copies;
    for (const CardPlayerPtr& player : players) copies.push_back(std::make_shared<CardPlayer>(*player));
    return copies;
}

int RankByPoints(const CardPlayers& players, const CardPlayer& player) {
    // With 120, 80, 120, 80 points in teams 0, 1, 0, 1 a player with 80 is second, as the 120
    // counts once.
    std::set<int> teams;
    int rank = 1;
    for (const CardPlayerPtr& other : players)
        if (teams.insert(other->team).second && other->points > player.points) ++rank;
    return rank;
}

} // namespace pino
