/*
 * Declares the part that answers a player's questions about his account and takes his new name.
 */
#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;
class Avatars;
class Slots;

// What a player is told of himself.
class Profile {
public:
    Profile(House& house, Slots& slots, Avatars& avatars);

private:
    void Welcome(const Account& account, nlohmann::json& answer);
    void LogIn(Player& player, TypedObject& answer);
    void SendUser(Player& player, const TypedArray& arguments);
    void SendProfile(Player& player, const TypedArray& arguments);
    Desk::Http Rename(const HttpRequest& request);
    Long SecondsOfPremium(const Account& account) const;

    // References, not owned: house, slots and avatars have to outlive this object.
    House& house;
    Slots& slots;
    Avatars& avatars;
};

} // namespace pino::practice
