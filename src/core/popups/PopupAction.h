#pragma once
#include <span>
#include <string>
#include <utility>

namespace pino {

// What a message popup does when it is answered: told as an event, which features bind. The server sends these numbers.
enum class PopupAction {
    NONE = 0,
    GROUP = 1,
    INVITE = 2,
    LINK = 3,
    PREMIUM = 4,
    SALE = 5,
    TUTORIAL = 6,
    RESTART = 7,
    LOBBY_NAVIGATION = 8,
    SHOW_CLAN_INVITATIONS = 9,
    SHOW_CLAN_APPLICATIONS = 10,
    RESTART_AND_RELOAD = 11,
    FORCE_EXIT = 12,
    TABLE_QUICKJOIN = 13,
    MINISLOTS = 14,
    LOGOUT = 16,
    CHIPS = 17,
    BUY_WITH_CHIPS = 18,
    MY_PROFILE = 19,
    FORCE_TRAINING = 20,
    SHOW_UPCOMING_TOURNAMENTS = 21,
    TYPE_ASYNC_ROUND_RESULT = 22,
    FORCE_RESTART_WITH_CENTRAL = 23,
    FORCE_EXIT_BUNDLE = 24
};

// The action as an internal link, such as "dl://?action=goto&scene=SLOTMACHINE"; empty when it has none. `url`
// counts for LINK only.
std::string ToDeeplink(PopupAction action, const std::string& url = {});
// Keys and values in this order, escaped.
std::string BuildDeeplink(std::span<const std::pair<std::string, std::string>> values);

} // namespace pino
