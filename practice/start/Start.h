#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Which clients may log in, where the servers are, and what is the same for everybody.
class Start {
public:
    explicit Start(House& house);

private:
    Desk::Http Version(const HttpRequest& request);
    void Welcome(const Account& account, nlohmann::json& answer);
    void Ping(Player& player, const TypedArray& arguments);

    House& house;
};

} // namespace pino::practice
