#pragma once

namespace pino {

// What players do with the friends they have in a social network. The payload stands beside each.
enum class FacebookEvent {
    INVITABLE_FRIENDS_REQUESTED, // std::vector<std::string>: the network's ids; without, the player chooses
    INVITABLE_FRIENDS_INVITED,
    PLAYING_FRIENDS_INVITED,
    GIFTS, // std::vector<std::string>, or none
    SHARE_SUCCESSFULL,
    SHARE_ERROR,
    LOGIN_SUCCESS,
    LOGIN_FAILED,
    LOGIN_CANCELLED,
    PERMISSION_REQUIRED,
    PERMISSION_REQUESTED
};

} // namespace pino
