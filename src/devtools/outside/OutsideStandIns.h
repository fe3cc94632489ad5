#pragma once
#include "integrations/ads/IAdsLibrary.h"
#include "integrations/analytics/IAnalyticsSdk.h"
#include "integrations/analytics/ITrackingPermission.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "integrations/notifications/INotificationService.h"
#include "integrations/social/IShareDialog.h"
#include "runtime/Routine.h"
#include "runtime/SceneObject.h"

namespace pino {

class BaseContext;
class IPreferenceStore;
class World;

// Stands in for the outside services that this build has none of, and behaves as they do: answers come late, from other
// threads and more than once. Bind it by ClientSetup::bindOutside; it must live longer than the client.
class OutsideStandIns : public IAdsLibrary,
                        public IAnalyticsSdk,
                        public IAttributionService,
                        public ICustomerMessaging,
                        public INotificationService,
                        public IShareDialog,
                        public ITrackingPermission,
                        public Tracked {
public:
    enum class Mood {
        WORKING,
        ASKING, // ... and the player must be asked for his consent
        EMPTY,  // ... and he has agreed, but nobody advertises, and nothing can be shared
        LATE,   // each answer comes when nobody waits for it any more
        SILENT, // nothing is ever answered
        BROKEN  // every call fails
    };
    explicit OutsideStandIns(Mood aMood = Mood::WORKING) : mood(aMood) {}
    void Bind(BaseContext& context);

    Mood mood;
    std::vector<std::string> heard;   // all that was told to them
    std::map<int, double> reminders;  // by id: in so many hours
    bool Has(const std::string& what) const;

    // --- Statistics
    void Start(std::function<void(bool)> onStarted) override;
    void SetCollecting(bool isCollecting) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void Log(const std::string& event, const std::vector<std::pair<std::string, std::string>>& parameters) override;
    std::vector<std::pair<std::string, bool>> RemoteValues() const override { return Work(), std::vector{std::pair(std::string("new_cards"), true)}; }
    std::optional<FetchFailure> LastFetchFailure() const override;
    bool RequestPrivacyPage(std::function<void(const std::string&)> onAddress) override;
    void RequestMessagingToken(std::function<void(const std::string&)> onToken) override;
    void RequestInstallationToken(std::function<void(const std::string&)> onToken) override;
    bool MustAsk() const override { return Work(), mustAsk; }
    void Ask(std::function<void(bool)> onAnswer) override;

    // --- Attribution
    bool IsEnabled() const override { return Work(), true; }
    void RequestIds(Callback<const AdvertisingIds&> onIds) override;
    void ForgetDevice() override { Hear("forget the device"); }
    void Start(const std::string& appToken) override { Hear("attribution" + After(appToken)); }
    void SetActive(bool isActive) override;
    void TrackEvent(const std::string& token) override { Hear("attributed" + After(token)); }
    void TrackRevenue(double amount, const std::string& currency) override;

    // --- Messages and reminders
    Writer writer; // of what a message shows
    void Initialize(Writer newWriter) override { Hear("messaging"), writer = std::move(newWriter); }
    void ChangeUser(const std::string&) override { Hear("user"); }
    void SetUserLanguage(const std::string& code) override { Hear("language " + code); }
    void LogCustomEvent(const std::string& name, const Properties& properties) override;
    void AddChannel(const NotificationChannel& channel) override { mood == Mood::BROKEN ? void() : Hear("channel " + channel.id + ": " + channel.name); }
    void ScheduleNotification(double seconds, int id, const std::string& channel, const std::string& title,
                              const std::string& message) override;
    void RemoveScheduledNotification(int id) override { reminders.erase(id); }

    // --- The social network
    void ShareByUrl(const std::string& appId, const std::string& path, std::function<void(Result)> onEnded) override;

    // --- Advertisements. A video lasts three seconds, in which nothing is to be seen of the game.
    void Start(const Rules&, std::function<void(std::vector<Network>)> onStarted) override;
    void SetMuted(bool isMuted) override { Hear(isMuted ? "silent ads" : "ads with sound"); }
    void SetVolume(float volume) override { Hear(fmt::format("volume {}", volume)); }
    void Load(AdKind kind, const std::string& unit, std::function<void(AdError)> onLoaded) override;
    void Show(AdKind kind, const std::string& unit, Listener listener) override;
    void ShowBannerAt(const BannerPlace& place) override;
    void HideBanner(const std::string& unit) override;
    float BannerHeight() const override;
    ConsentState Consent() const override { return Work(), consent; }
    bool CanRequestAds() const override { return Work(), consent == ConsentState::NOT_REQUIRED || isAgreed; }
    void UpdateConsent(std::function<void(AdError)> onDone) override;
    void ShowConsentForm(std::function<void(AdError)> onDone) override;
    void ShowPrivacyOptions(std::function<void(AdError)> onDone) override;
    void ForgetConsent() override;
    std::string StoredConsent(const std::string& key) const override;
    void SetNetworkConsent(const std::string& vendor, bool isGiven) override;

private:
    void Work() const; // or not, if it is broken
    void Hear(const std::string& what);
    static std::string After(const std::string& token) { return token.empty() ? "" : " " + token; }
    static constexpr double delay = 15; // of a late service
    // After so many seconds, from another thread, twice; never in a silent mood.
    void Answer(double seconds, std::function<void()> answer);
    static Routine AnswerLater(Ref<OutsideStandIns> self, double seconds, std::function<void()> answer);
    static Routine Remind(Ref<OutsideStandIns> self, double seconds, int id, std::string text);
    void PlaceBanner();
    void AskConsent(std::function<void(AdError)> onDone);
    void AskPlayer(const std::string& question, std::function<void(bool)> onAnswer);

    World* world = nullptr;
    std::string canvas; // how addresses of games begin in the social network
    IPreferenceStore* preferences = nullptr; // the player's answers, from one start to the next
    ConsentState consent = mood == Mood::EMPTY ? ConsentState::OBTAINED : ConsentState::UNKNOWN;
    bool isAgreed = mood == Mood::EMPTY, mustAsk = false;
    std::map<std::string, std::string> userProperties;
    BannerPlace bannerPlace;
    Ref<SceneObject> banner;
};

} // namespace pino
