/*
 * Gives a client what it needs to begin: the required version and download addresses, then
 * servers, hosts and fixed settings with the welcome answer, and later replies to its pings.
 * Switches of the house let the version check fail in several ways and keep pings unanswered.
 */
#include "practice/start/Start.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"

namespace pino::practice {

using Json = nlohmann::json;

Start::Start(House& aHouse) : house(aHouse) {
    house.desk.OnAddress("/entry_points/version.php", this, &Start::Version);
    house.desk.OnWelcome(this, &Start::Welcome);
    house.desk.OnMessage(ServerCommandTypes::PING, this, &Start::Ping);
}

Desk::Http Start::Version(const HttpRequest&) {
    const auto version = house.switches.version;
    // These three cases end before any JSON is built: no response, an error status, and a page
    // that does not parse as JSON.
    if (version == PracticeSwitches::SILENT) return {};
    if (version == PracticeSwitches::FAILING) return HttpResponse{500};
    if (version == PracticeSwitches::BROKEN) return HttpResponse{200, "<html>Sign in to this network</html>"};
    const std::string& required = house.options.requiredVersion;
    Json answer{{"version", version == PracticeSwitches::MAINTENANCE ? "-1" : required}};
    for (const char* client : {"gp", "amazon", "ios", "desktop", "winstore", "hw"}) {
        // OUTDATED raises only the versions by client, while MAINTENANCE changes only the general
        // one above.
        answer[std::string("version_") + client] = version == PracticeSwitches::OUTDATED ? "99.0.0" : required;
        answer[std::string("download_") + client] = house.options.webAddress;
    }
    return ToResponse(answer);
}

void Start::Welcome(const Account&, Json& answer) {
    const PracticeOptions& options = house.options;
    answer["servers"] = {
        {{"ip", options.gameHost}, {"port", std::to_string(options.gamePort)}, {"bbport", "0"}}};
    answer["config"]["popups"] = {{"rate_us", 1}, {"moregames_prob", 0}};
    // Set by its own key; assigning config as a whole would lose the popups.
    answer["config"]["hosts"] = {{"avatars", options.webAddress}, {"replays", options.webAddress}};
    // Clients expect them, also while no feature fills them.
    answer["inventory"] = answer["postbox"] = Json::array();
    answer["skip_trading_phase"] = 1;
}

void Start::Ping(Player& player, const TypedArray&) {
    if (house.switches.answersPings) player.Send(ServerCommandTypes::PING);
}

} // namespace pino::practice
