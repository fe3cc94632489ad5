#pragma once
#include <string>
#include <string_view>

namespace pino {

// A player's picture as the service draws it. `avatarUrl` is what the service told of it, and only names the version.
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
