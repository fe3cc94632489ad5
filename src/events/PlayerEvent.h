#pragma once
#include <cstdint>
#include <string>

namespace pino {

// What happens between players: friends, searches, reports. The payload stands beside each.
enum class PlayerEvent {
    ADD_FRIEND,                    // std::string: the player's uid
    ADD_IGNORE,                    // std::string
    REMOVE_FRIEND,                 // std::string
    REMOVE_IGNORE,                 // std::string
    INVITE_FACEBOOK_FRIENDS,       // std::vector<std::string>, or none
    INVITE_FRIENDS,                // none
    FRIENDS_REQUESTED,             // RequestPlayerData
    CLAN_PLAYERS_RECEIVED,         // std::vector<RequestedPlayer>: whom a clan may invite
    SEARCH_PLAYERS_RECEIVED,       // std::vector<RequestedPlayer>
    PLAYER_CLICKED,                // std::shared_ptr<PlayerInfo>
    PLAYER_REPORT_POPUP_REQUESTED, // std::string
    PLAYER_REPORTED,               // ReportPlayerData
    PLAYER_REPORT_COMPLETE,        // none
    PLAYER_REQUEST_FAILED,         // none
    PLAYER_STATUS_REQUESTED,       // std::vector<PlayerType>: their models tell when they know more
    HISTORY_PLAYERS_UPDATED,       // none: RecentPlayersModel
    IGNORED_PLAYERS_UPDATED,       // none: Contacts
    FRIEND_PLAYERS_UPDATED         // none: Contacts
};

// Which players a request is about. The numbers travel to the game server.
enum class PlayerType {
    FRIENDS,
    LOBBY,
    SEARCH,
    CLAN,
    RECENT,      // met at a table
    IGNORE,
    CHAT,        // everybody with a conversation
    FOR_A_FRIEND // friends who count the user as theirs, too: they can be given something
};

struct RequestPlayerData {
    PlayerType playerType = PlayerType::SEARCH;
    std::string searchString = {};
    bool clan = false; // for a clan's invitations: open to everybody, while other searches are for premium players
};

// What somebody has done. The numbers travel.
enum class ReportPlayerType : std::int16_t { VERBAL_HARASSMENT = 1, CHEATING, BLOCKING, PROFILE };

struct ReportPlayerData {
    std::string uid;
    ReportPlayerType reason;
};

} // namespace pino
