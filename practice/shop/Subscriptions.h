#pragma once
#include <nlohmann/json_fwd.hpp>

#include "practice/Desk.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino::practice {

struct House;

// Premium time that is paid anew, with practice money, until the player ends it. What he has paid for stays his.
class Subscriptions {
public:
    explicit Subscriptions(House& house);
    // The first time is paid.
    void Begin(Account& account, const KavrinProduct& product);

private:
    void End(const GatewayRequest& request, nlohmann::json& answer);
    void Step();
    void Renew(const std::string& uid, const std::string& item, int price, std::int64_t end);
    void Read(Account& account) const;

    House& house;
    double nextStep = 0;
};

} // namespace pino::practice
