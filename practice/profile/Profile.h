#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What a player is told of himself.
class Profile {
public:
    explicit Profile(House& house);

private:
    void Welcome(const Account& account, nlohmann::json& answer);
    void LogIn(Player& player, TypedObject& answer);
    void SendUser(Player& player, const TypedArray& arguments);
    void SendProfile(Player& player, const TypedArray& arguments);
    Desk::Http Rename(const HttpRequest& request);
    Long SecondsOfPremium(const Account& account) const;

    House& house;
};

} // namespace pino::practice
