/*
 * Keeps a list of limited length without duplicate uids and refreshes its entries from an answer.
 */
#include "game/table/RecentPlayersModel.h"

#include <algorithm>

#include "events/PlayerEvent.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void RecentPlayersModel::AddPlayer(RequestedPlayer player) {
    const bool isListed = std::any_of(players.begin(), players.end(), [&](const RequestedPlayer& listed) {
        return listed.playerInfo->uid == player.playerInfo->uid;
    });
    if (isListed) return;
    // Makes room first: with 21 listed, the last and oldest goes before the new one takes the
    // front.
    if (players.size() >= most) players.pop_back();
    players.insert(players.begin(), std::move(player));
}

void RecentPlayersModel::UpdatePlayers(const std::map<std::string, RequestedPlayer>& answer) {
    for (RequestedPlayer& player : players) player.Update(answer);
    dispatcher->Dispatch(PlayerEvent::HISTORY_PLAYERS_UPDATED);
}

} // namespace pino
