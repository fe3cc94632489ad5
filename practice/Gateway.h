#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// "gateway_js.php" answers everything that names an "action" in its form field "json". The features register these.
class Gateway {
public:
    explicit Gateway(House& house);

private:
    Desk::Http Answer(const HttpRequest& request);
    bool NamesSession(const std::string& text) const;
    void Welcome(const GatewayRequest& request, nlohmann::json& answer);

    House& house;
    std::map<std::string, std::pair<double, HttpResponse>> late; // answers by their requests, and when they are due
};

} // namespace pino::practice
