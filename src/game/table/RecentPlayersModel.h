#pragma once
#include <map>

#include "people/RequestedPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;

// Whom the user met at tables lately, the newest first.
class RecentPlayersModel : public Injectable {
public:
    static constexpr std::size_t most = 21;

    // Nothing changes when the player is listed already.
    void AddPlayer(RequestedPlayer player);
    // By uid. Who is missing in the answer is offline. Tells HISTORY_PLAYERS_UPDATED.
    void UpdatePlayers(const std::map<std::string, RequestedPlayer>& answer);
    void ClearPlayers() { players.clear(); }
    const std::vector<RequestedPlayer>& GetPlayers() const { return players; }

private:
    Inject<EventDispatcher> dispatcher{this};
    std::vector<RequestedPlayer> players;
};

} // namespace pino
