#pragma once
#include "practice/Desk.h"
#include "runtime/draw/Pixels.h"

namespace pino::practice {

struct House;

// Pictures that players have chosen from their files, and the frames around them.
class Avatars {
public:
    explicit Avatars(House& house);
    // Without shape and frame: his own one, or a portrait that suits his name. Any thread can draw it.
    std::function<Pixels()> PictureOf(const Account& account) const;
    void KeepPortrait(const Account& account) const; // under whatever name he goes from now on

private:
    void Complete(Account& account) const;
    void SendSettings(const GatewayRequest& request, nlohmann::json& answer);
    Desk::Http Save(const HttpRequest& request);
    Desk::Http Raw(const HttpRequest& request);
    std::string AddressOf(int uid, int version) const;

    House& house;
};

} // namespace pino::practice
