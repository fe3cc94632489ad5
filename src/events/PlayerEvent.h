#pragma once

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
    CLAN_PLAYERS_RECEIVED,         // std::vector<RequestedPlayer>
    SEARCH_PLAYERS_RECEIVED,       // std::vector<RequestedPlayer>
    PLAYER_CLICKED,                // std::shared_ptr<PlayerInfo>
    PLAYER_REPORT_POPUP_REQUESTED, // std::string
    PLAYER_REPORTED,               // ReportPlayerData
    PLAYER_REPORT_COMPLETE,        // none
    PLAYER_REQUEST_FAILED,         // none
    PLAYER_STATUS_REQUESTED,       // std::vector<PlayerType>
    HISTORY_PLAYERS_UPDATED,       // none
    IGNORED_PLAYERS_UPDATED,       // none
    FRIEND_PLAYERS_UPDATED         // none
};

} // namespace pino
