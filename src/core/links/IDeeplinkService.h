#pragma once
#include <string>

namespace pino {

// Follows links into the client, such as "dl://?action=goto&scene=SHOP".
class IDeeplinkService {
public:
    virtual ~IDeeplinkService() = default;
    virtual void DispatchDeeplink(const std::string& link) = 0;
    // The player has read the lobby's greetings: links that have waited for that are followed.
    virtual void Init() = 0;
    // Otherwise links wait for the lobby and its greetings.
    virtual bool IsFollowing() const = 0;
};

} // namespace pino
