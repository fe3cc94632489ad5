#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Where a client may show advertisements, and from when on. Videos are worth something: see Shop.
class Ads {
public:
    explicit Ads(House& house);

private:
    void Welcome(const Account& account, nlohmann::json& answer);
    void Tell(const GatewayRequest& request, nlohmann::json& answer);
    nlohmann::json PlacesFor(const Account& account) const;

    House& house;
};

// How long a place pays nothing for another video.
std::chrono::seconds VideoPause(House& house, const std::string& uid, const std::string& location);

} // namespace pino::practice
