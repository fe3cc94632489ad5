#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Keeps what was played at tables with people, and tells them of it. Computer players have played before, too.
class Statistics {
public:
    explicit Statistics(House& house);

private:
    void Forget(const std::string& uid);
    void Keep(const PlayedRound& round);
    void PlayPast(const Player& computer);
    void UserPage(const GatewayRequest& request, nlohmann::json& answer);
    void Table(const GatewayRequest& request, nlohmann::json& answer);

    House& house;
};

} // namespace pino::practice
