#include "people/PlayerNews.h"

namespace pino {

void PlayerNews::Add(const PlayerInfo& newest) {
    looks[newest.uid] = {newest.name, newest.avatarUrl};
    ++count;
}

void PlayerNews::ApplyTo(PlayerInfo& player) const {
    const auto found = looks.find(player.uid);
    if (found == looks.end() || player.IsFree()) return;
    player.name = found->second.name;
    player.avatarUrl = found->second.avatarUrl;
}

} // namespace pino
