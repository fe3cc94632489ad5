/*
 * Stands between the game and the outside service for statistics, and keeps the player's consent
 * to being counted. Init has to run before Track logs anything, because the status must reach
 * SUCCESS first. Remote switches and the token for messages come from the same service.
 */
#pragma once
#include "base/Signal.h"
#include "connection/backend/IBackend.h"
#include "integrations/analytics/IAnalyticsSdk.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "wiring/Inject.h"

namespace pino {

class CookieService;
class ITrackingPermission;
class KavrinUser;
class TrackingService;
class World;

// Left once, for SUCCESS or FAILED, at the first answer to Init; InitAnalyticsCommand waits for
// that change.
enum class AnalyticsStatus { INITIALIZING, SUCCESS, FAILED };

// Hands on what the player allows. What happens before the outside service is ready is not counted.
class AnalyticsService : public IAnalyticsService, public Injectable, public Tracked {
public:
    void Init();
    AnalyticsStatus Status() const { return status; }

    bool IsActive() const override;
    void SetActive(bool isActive) override;
    void AskForPermission(Callback<> onAnswered) override;
    bool RequestPrivacyPage(Callback<const std::string&> onAddress) override;
    void Track(AnalyticsEventType event, const Parameters& parameters = {}) override;
    void TrackOnce(AnalyticsEventType event) override;

    // Switches that operators set from afar.
    std::vector<std::pair<std::string, bool>> RemoteValues() const { return sdk->RemoteValues(); }
    bool IsSwitchedOn(const std::string& name) const;
    // While this is set, IsSwitchedOn says yes to any name, even one that the remote values lack.
    bool isTryingAll = false; // for developers
    void ReportFetchError(IBackend& backend) const;

    // InitCloudMessaging dispatches this from the main queue and leaves out empty tokens. Listen
    // before calling it.
    Signal<const std::string&> onMessagingTokenReceived;
    void InitCloudMessaging();

private:
    Inject<CookieService> cookies{this};
    Inject<TrackingService> attribution{this};
    Inject<IAnalyticsSdk> sdk{this};
    Inject<ITrackingPermission> permission{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
    AnalyticsStatus status = AnalyticsStatus::INITIALIZING;
};

} // namespace pino
