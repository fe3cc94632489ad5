#include "game/table/CardPlayer.h"

#include <set>

namespace pino {

int RankByPoints(const CardPlayers& players, const CardPlayer& player) {
    std::set<int> teams;
    int rank = 1;
    for (const CardPlayerPtr& other : players)
        if (teams.insert(other->team).second && other->points > player.points) ++rank;
    return rank;
}

} // namespace pino
