#pragma once

namespace pino {

// The pages inside the lobby's screens: what the tabs in its header ask for.

enum class ClanSection { NONE, HOME, LEAGUE, SEARCH, INBOX }; // carried by ClanEvent::SCREEN

enum class ClanPageEvent { HOUSE, LEAGUE, SEARCH, INBOX };

enum class TournamentPageEvent { UPCOMING, FINISHED };

enum class FriendPage { HISTORY, FRIEND, IGNORE, SEARCH };

// Carried by LobbyButtonEvent::PAGE_FRIENDS.
struct FriendPageData {
    FriendPage previous = FriendPage::HISTORY, current = FriendPage::HISTORY;
};

} // namespace pino
