#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Keeps the clients' settings, so that they follow the player to another device.
class Settings {
public:
    explicit Settings(House& house);

private:
    void Update(const GatewayRequest& request, nlohmann::json& answer);
    void UpdateLanguage(const GatewayRequest& request, nlohmann::json& answer);
    void Welcome(const Account& account, nlohmann::json& answer);

    House& house;
};

} // namespace pino::practice
