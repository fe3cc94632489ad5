#include "game/table/CardPlayer.h"

#include <algorithm>
#include <set>

namespace pino {

CardPlayerPtr PlayerWithInfo(const CardPlayers& players, const std::shared_ptr<PlayerInfo>& info) {
    const auto found = std::find_if(players.begin(), players.end(),
                                    [&](const auto& player) { return player->info == info; });
    return found == players.end() ? nullptr : *found;
}

int RankByPoints(const CardPlayers& players, const CardPlayer& player) {
    std::set<int> teams;
    int rank = 1;
    for (const CardPlayerPtr& other : players)
        if (teams.insert(other->team).second && other->points > player.points) ++rank;
    return rank;
}

} // namespace pino
