/*
 * Holds a new login back until the player is free in a finished lobby, with no level-up waiting
 * and time for news.
 */
#include "login/LobbyPause.h"

#include "core/popups/NewsService.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "profile/levels/Leveling.h"

namespace pino {

Routine LobbyPauseCommand::AwaitPause() {
    bool wasAway = false;
    const auto isIdle = [this, &wasAway] {
        const bool isHere = IsFree() && screens->isLobbyReady;
        wasAway |= !isHere;
        return isHere && !leveling->NextLevelUp() && news->HasTime();
    };
    do {
        co_await Seconds(0, isIdle);
        // Things can change during this half second, so the loop tests again.
        if (wasAway) co_await Seconds(0.5); // what greets him there comes one after the other
    } while (!isIdle());
}

} // namespace pino
