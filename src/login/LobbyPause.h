#pragma once
#include "wiring/Command.h"

namespace pino {

class Leveling;
class NewsService;
class ScreenModel;
struct RoomModel;

// A new login takes the player out of the lobby, and begins anew what greets him there. It costs him neither his table nor his
// seat at one that has not begun, and comes when he has read of his new level and answered what is asked after a game.
class LobbyPauseCommand : public Command {
protected:
    virtual bool IsFree() const = 0; // it would cost him nothing
    Routine AwaitPause();
    Inject<RoomModel> rooms{this};

private:
    Inject<Leveling> leveling{this};
    Inject<NewsService> news{this};
    Inject<ScreenModel> screens{this};
};

} // namespace pino
