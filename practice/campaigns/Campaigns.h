#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What operators send to players: pictures that greet them in the lobby, and links that bring a reward.
class Campaigns {
public:
    explicit Campaigns(House& house);

    // For operators and tests. What pressing the picture does is a PopupAction.
    void ShowCard(const Account& account, const std::string& imageUrl, int action, int seconds);
    void OfferReward(const std::string& token, const std::string& itemId);

private:
    void Cards(const GatewayRequest& request, nlohmann::json& answer);
    void Consume(const GatewayRequest& request, nlohmann::json& answer);
    void Collect(const GatewayRequest& request, nlohmann::json& answer);

    House& house;
};

} // namespace pino::practice
