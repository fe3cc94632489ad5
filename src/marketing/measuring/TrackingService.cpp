/*
 * Reports registrations, played rounds and ad revenue to the attribution service. OnInjected reads
 * the app token and the service's token for each event name from the settings asset, so it has to
 * run before Start and before the first report. Reports look up the player's TRACKING cookie anew
 * each time, and calls to the service run inside Guarded.
 */
#include "marketing/measuring/TrackingService.h"

#include <nlohmann/json.hpp>

#include "base/Json.h"
#include "base/Log.h"
#include "connection/preferences/CookieService.h"
#include "core/assets/Library.h"
#include "integrations/attribution/IAttributionService.h"

namespace pino {

static constexpr const char* attributionName = "the attribution service";

void TrackingService::OnInjected() {
    const Json settings = ParseJson(Library::ReadText(TextAssets::ADJUSTSETTINGS).value_or("{}"));
    appToken = ReadText(settings, "appToken");
    if (const Json& events = Member(settings, "events"); events.is_array())
        for (const Json& each : events) tokens.emplace(ReadText(each, "event"), ReadText(each, "token"));
    SetActive(IsAllowed());
}

void TrackingService::Start() {
    Guarded(attributionName, [&] { attribution->Start(appToken); });
}
void TrackingService::SetActive(bool isActive) {
    Guarded(attributionName, [&] { attribution->SetActive(isActive); });
}
bool TrackingService::IsAllowed() const { return cookies->GetBool(CookieType::TRACKING); }

void TrackingService::Track(const std::string& event) {
    if (IsAllowed()) Guarded(attributionName, [&] { attribution->TrackEvent(tokens[event]); });
}

void TrackingService::TrackRegistration(const std::string& method) {
    // Whatever is neither "mail" nor "facebook" counts as anonymous.
    Track(method == "mail" ? "registerMail" : method == "facebook" ? "registerFb" : "registerAnonymous");
}

void TrackingService::TrackRoundsPlayed(int rounds) {
    // 15 reports "roundsPlayed15"; 0, 7 and 25 report nothing.
    if (rounds % 5 == 0 && rounds >= 5 && rounds <= 20) Track("roundsPlayed" + std::to_string(rounds));
}

void TrackingService::TrackAdRevenue(std::int64_t micros, const std::string& currency) {
    // Micros are millionths of the currency's unit: 2500000 becomes 2.5.
    if (IsAllowed()) Guarded(attributionName, [&] { attribution->TrackRevenue(double(micros) / 1e6, currency); });
}

} // namespace pino
