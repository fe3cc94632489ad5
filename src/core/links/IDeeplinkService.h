#pragma once
#include <string>

namespace pino {

// Follows links into the client, such as "dl://?action=goto&scene=SHOP". Bound by the integrations.
class IDeeplinkService {
public:
    virtual ~IDeeplinkService() = default;
    virtual void DispatchDeeplink(const std::string& link) = 0;
};

} // namespace pino
