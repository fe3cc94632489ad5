#pragma once

namespace pino {

// What the player pressed in the lobby. The payload stands beside each.
enum class LobbyButtonEvent {
    SETTINGS,
    PROFILE,
    TABLE_CREATE,
    TABLE_LEAVE,
    MENU_CHALLENGE,
    INVITE_FRIENDS,
    QUICKJOIN,
    CLAN_CREATE,
    TABLE_OPEN,
    SORT, // bool: colours take turns
    DECK,          // DeckButtonData
    MOBILE_GAMELIST_BACK,
    MOBILE_MENU_GAMELIST,
    SLOTMACHINE,
    SHARE,
    DECK_PURCHASE, // DeckButtonData
    SHOW_SLOTMACHINE_PAYTABLE,
    PAGE_FRIENDS, // FriendPageData
    RATE_ANSWER,
    CUSTOMER_SUPPORT_MESSAGE,
    RATE_REACTION,
    CUSTOMER_SUPPORT_CANCEL,
    LEGAL,
    CHIPS,
    PREMIUM,
    SHARE_LEAGUE,
    USER_REPORTING_MESSAGE,
    USER_REPORTING_POPUP
};

} // namespace pino
