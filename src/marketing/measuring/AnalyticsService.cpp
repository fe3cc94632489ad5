/*
 * Passes events of the game to an outside service for statistics, as far as the player's consent,
 * kept in a cookie, allows. Init starts the service, and its first answer settles the status;
 * Track needs both SUCCESS and consent. Answers from outside are posted to the main queue, so the
 * members here are touched on the main thread. Calls wrapped in Guarded have a harmless default
 * beforehand, which holds when the service fails.
 */
#include "marketing/measuring/AnalyticsService.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Log.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "integrations/analytics/ITrackingPermission.h"
#include "marketing/measuring/TrackingService.h"
#include "runtime/World.h"

namespace pino {

namespace {

constexpr const char* statisticsName = "the service for statistics";

// The outside service calls from any thread, and whenever it likes.
template <class F>
auto OnMainThread(MainQueue& queue, Ref<AnalyticsService> self, F function) {
    // The value is taken as a copy, since the caller's text may be gone when the queue runs. The
    // queue itself is held by reference and must outlive each callback given away. Whether the
    // service still exists is asked in the posted part, because it may vanish between the post and
    // its turn.
    return [&queue, self, function](auto value) {
        queue.Post([self, function, value] {
            if (self) function(*self, value);
        });
    };
}

} // namespace

void AnalyticsService::Init() {
    sdk->Start(OnMainThread(world->Queue(), this, [](AnalyticsService& self, bool isAvailable) {
        // Only the first answer counts; a later one finds the status settled and changes nothing.
        // Consent is handed over before the status becomes SUCCESS, so Track does not log ahead of
        // it.
        if (self.status != AnalyticsStatus::INITIALIZING) return;
        if (isAvailable) self.sdk->SetCollecting(self.IsActive());
        self.status = isAvailable ? AnalyticsStatus::SUCCESS : AnalyticsStatus::FAILED;
    }));
}

bool AnalyticsService::IsActive() const { return cookies->GetBool(CookieType::TRACKING); }

// His will is kept first, and everybody hears of it, whoever fails.
void AnalyticsService::SetActive(bool isActive) {
    cookies->SetBool(CookieType::TRACKING, isActive);
    attribution->SetActive(isActive);
    Guarded(statisticsName, [&] { sdk->SetCollecting(isActive); });
}

// onAnswered runs in either case: after the player's answer, which is saved first, or at once if
// there is nothing to ask. In the second case the consent stays as it was.
void AnalyticsService::AskForPermission(Callback<> onAnswered) {
    const auto tell = [this, onAnswered](bool isAllowed) {
        SetActive(isAllowed);
        onAnswered();
    };
    bool isAsked = false;
    Guarded(statisticsName, [&] {
        if (!permission->MustAsk()) return;
        permission->Ask(OnceOnMainThread<bool>(world->Queue(), *this, tell)); // a repetition must not undo what he has chosen since
        // Set after Ask has returned: if Ask fails, the flag stays false and the caller is still
        // answered below.
        isAsked = true;
    });
    if (!isAsked) onAnswered();
}

// True means that the request was taken, not that a page exists. The address comes later through
// the main queue, and an empty one is dropped, so onAddress may stay uncalled.
bool AnalyticsService::RequestPrivacyPage(Callback<const std::string&> onAddress) {
    const auto tell = [onAddress](AnalyticsService&, const std::string& address) {
        if (!address.empty()) onAddress(address);
    };
    bool isThere = false;
    Guarded(statisticsName, [&] { isThere = sdk->RequestPrivacyPage(OnMainThread(world->Queue(), this, tell)); });
    return isThere;
}

void AnalyticsService::Track(AnalyticsEventType event, const Parameters& parameters) {
    // Whoever has brought the player hears of new accounts, too.
    if (event == AnalyticsEventType::SIGN_UP_FINISH)
        for (const auto& [name, value] : parameters)
            if (name == TrackingGenericParameter::METHOD) attribution->TrackRegistration(ToLower(value));
    // Events are dropped here, not kept for later. The registration above goes out before this
    // check and so does not depend on it.
    if (!IsActive() || status != AnalyticsStatus::SUCCESS) return;
    std::vector<std::pair<std::string, std::string>> content;
    for (const auto& [name, value] : parameters) content.emplace_back(ToLower(EnumValue(name).Member()), ToLower(value));
    Guarded(statisticsName, [&] {
        // Set before each event, so that it is logged with the player's present state.
        sdk->SetUserProperty("premium", user->HasPremium() ? "true" : "false");
        sdk->Log(ToLower(EnumValue(event).Member()), content);
    });
}

void AnalyticsService::TrackOnce(AnalyticsEventType event) {
    static const std::map<AnalyticsEventType, CookieType> flags{
        {AnalyticsEventType::LIFETIME_START_APP, CookieType::LIFETIME_APP_START},
        {AnalyticsEventType::LIFETIME_LOGIN_INIT, CookieType::LIFETIME_LOGIN_INIT},
        {AnalyticsEventType::LIFETIME_LOGIN_SUCCESS, CookieType::LIFETIME_LOGIN_SUCCESS},
        {AnalyticsEventType::LIFETIME_LOGIN_SFS, CookieType::LIFETIME_LOGIN_SFS},
        {AnalyticsEventType::LIFETIME_START_ANYTHING, CookieType::LIFETIME_START_ANYTHING},
        {AnalyticsEventType::LIFETIME_TABLE_START, CookieType::LIFETIME_TABLE_START},
        {AnalyticsEventType::LIFETIME_TABLE_FINISH, CookieType::LIFETIME_TABLE_FINISH},
        {AnalyticsEventType::LIFETIME_SHOP_ENTERED, CookieType::LIFETIME_SHOP_ENTERED},
        {AnalyticsEventType::LIFETIME_PURCHASE_SUCCESS, CookieType::LIFETIME_PURCHASE_SUCCESS}};
    // Throws std::out_of_range for an event that is not in the table, so a new lifetime event
    // needs its cookie there.
    const CookieType flag = flags.at(event);
    if (cookies->GetBool(flag)) return;
    // The flag is set before Track and whatever Track does with the event: once means one attempt,
    // even if that one is dropped.
    cookies->SetBool(flag, true);
    Track(event);
}

bool AnalyticsService::IsSwitchedOn(const std::string& name) const {
    bool isOn = isTryingAll;
    // An unknown name counts as off, since the exact pair of name and true is looked for. With
    // isTryingAll the answer is true already and stays so.
    Guarded(statisticsName, [&] { isOn |= std::ranges::count(RemoteValues(), std::pair(name, true)) > 0; });
    return isOn;
}

void AnalyticsService::ReportFetchError(IBackend& backend) const {
    const auto failure = sdk->LastFetchFailure();
    if (!failure) return;
    // Cut down to the whole day, which is why the text below has a fixed 00:00:00: a fetch at
    // 17:40 is told as midnight of that day.
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(failure->lastSuccess));
    // The order is that of the failure's reason, which serves as index: 0 is Invalid, 1 Throttled,
    // 2 Error.
    constexpr const char* reasons[] = {"Invalid", "Throttled", "Error"};
    backend.Log(fmt::format("[Remote Config] Error while fetching data, last successful fetch timestamp: ${:02}/{:02}/{:04} 00:00:00, "
                            "last fetch status: $FetchFailureReason.{}",
                            unsigned(day.month()), unsigned(day.day()), int(day.year()), reasons[failure->reason]),
                BackendLogType::WARNING);
}

void AnalyticsService::InitCloudMessaging() {
    const auto tell = [](AnalyticsService& self, const std::string& token) {
        if (!token.empty()) self.onMessagingTokenReceived.Dispatch(token);
    };
    Guarded(statisticsName, [&] { sdk->RequestMessagingToken(OnMainThread(world->Queue(), this, tell)); });
}

} // namespace pino
