#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What operators send to players: pictures that greet them in the lobby, links that bring a reward, messages and gifts that
// wait for their next login.
class Campaigns {
public:
    explicit Campaigns(House& house);

    // For operators and tests.
    struct Card {
        std::string imageUrl;
        int action = 0; // a PopupAction: what pressing the picture does
        int seconds = 3600;
        int priority = 0; // the lowest comes first, those without one last
        bool hasTimer = true;
    };
    void ShowCard(const Account& account, const Card& card);
    nlohmann::json FatesOfCards(const Account& account) const;
    void OfferReward(const std::string& token, const std::string& itemId);
    // The message is a MessageCode's name, the settings are those of MessagePopupConfig.
    void WriteTo(const Account& account, const std::string& message, int action, const nlohmann::json& settings);
    void Give(const Account& account, int chips);

private:
    void Cards(const GatewayRequest& request, nlohmann::json& answer);
    void Consume(const GatewayRequest& request, nlohmann::json& answer);
    void Collect(const GatewayRequest& request, nlohmann::json& answer);
    void Welcome(const Account& account, nlohmann::json& answer);
    void OnRoomLeft(Player& player, const SocketRoom& room);

    House& house;
};

} // namespace pino::practice
