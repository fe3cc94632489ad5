#include "login/LobbyPause.h"

#include "core/popups/NewsService.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "profile/levels/Leveling.h"

namespace pino {

bool LobbyPauseCommand::IsFree() const { return rooms->currentRoom == RoomType::LOBBY && !rooms->hasSeat; }

Routine LobbyPauseCommand::AwaitPause() {
    const auto isIdle = [this] { return IsFree() && screens->isLobbyReady && !leveling->NextLevelUp() && news->HasTime(); };
    do {
        co_await Seconds(0, isIdle);
        co_await Seconds(0.5); // one question may follow the other
    } while (!isIdle());
}

} // namespace pino
