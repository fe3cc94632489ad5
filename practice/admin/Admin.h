#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What only administrators may ask: other values for their own account, and games as they like them.
class Admin {
public:
    explicit Admin(House& house);
    void Appoint(Account& account);

private:
    void Cheat(const GatewayRequest& request, nlohmann::json& answer);
    void Hear(Player& player, const TypedArray& words);
    void OpenTable(Player& player, const TypedObject& parameters);
    void SetPremium(const Account& account, const std::string& time);

    House& house;
};

} // namespace pino::practice
