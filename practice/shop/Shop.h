#pragma once
#include <nlohmann/json_fwd.hpp>

#include "practice/Desk.h"
#include "practice/shop/Subscriptions.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino::practice {

struct House;
class Rewards;

// Sells for chips, for practice money and for the time that an advertisement takes.
class Shop {
public:
    Shop(House& house, Rewards& rewards);

    // For operators and tests.
    struct {
        bool chipsOnly = false; // nobody may pay with anything else
    } switches;

private:
    using Json = nlohmann::json;
    void ListProducts(const GatewayRequest& request, Json& answer);
    void BuyWithChips(const GatewayRequest& request, Json& answer);
    void BuyForPractice(const GatewayRequest& request, Json& answer);
    void BuyWithVideo(const GatewayRequest& request, Json& answer);
    void ListGifts(const GatewayRequest& request, Json& answer);
    void Redeem(const GatewayRequest& request, Json& answer);
    void Welcome(const Account& account, Json& answer);
    void LogIn(Player& player, TypedObject& answer);
    void AnnounceGift(Player& player, const TypedArray& arguments);

    KavrinProduct FindOffer(int id) const;
    void CheckFriend(const std::string& uid, const std::string& giver) const;
    std::string ReceiverOf(const GatewayRequest& request) const;
    bool Owns(const std::string& uid, const KavrinProduct& product) const;
    // `price` goes with the goods, or nothing happens.
    void Sell(const GatewayRequest& request, const KavrinProduct& product, const std::string& receiver,
              const struct Booking& price);

    House& house;
    Rewards& rewards;
    Subscriptions subscriptions;
};

} // namespace pino::practice
