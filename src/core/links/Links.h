#pragma once
#include <string>
#include <string_view>

#include "core/config/ClientPlatform.h"

namespace pino {

// Terms whose texts are addresses. Empty when there is none for the platform.
std::string RateLinkTerm(ClientPlatform platform); // where the game is rated
std::string GameLinkTerm(ClientPlatform platform); // where it can be had

// As it is printed on pictures: without scheme, query and final slash.
std::string CleanUrl(std::string_view url);

// A player's picture as the service draws it. `avatarUrl` is what the service told of it, and only names the
// version.
struct AvatarQuery {
    std::string_view uid;
    bool isBot = false;
    int status = 0; // a PlayerStatusType
    std::string_view avatarUrl = {};
    bool isMirror = false; // from the second backend
};
// Empty when `avatarUrl` is no address. `gateway` ends in a slash.
std::string AvatarUrl(std::string_view gateway, const AvatarQuery& query);

} // namespace pino
