#pragma once
#include "events/ScreenEvent.h"

namespace pino {

// Heard everywhere while the lobby is loaded. The payload stands beside each.
enum class LobbyEvent {
    ROOM_VARIABLES_UPDATE,
    BUDDIES_REQUESTED,
    BUDDIES_RECEIVED, // std::vector<std::shared_ptr<PlayerInfo>>: the friends, here or not
    SLOTMACHINE_INIT,
    GAMELIST_VISIBLE, // subscribes the list of tables
    GAMELIST_INVISIBLE,
    QUICK_JOIN_VISIBLE,
    QUICK_JOIN_FAILED,
    INFO_MESSAGE_RECEIVED, // UnreadMessageData
    MORE_GAMES_POPUP,
    RATE_POPUP,
    TUTORIAL_POPUP,
    CYCLER_REFRESHED,
    CONTENT_CARD_CONSUMED
};

// The badge on the button of a screen: how many things are new there, or else whether an exclamation mark stands there.
struct UnreadMessageData {
    AppScreen screen = AppScreen::NONE;
    int count = 0;
    bool exclamation = false;
};

} // namespace pino
