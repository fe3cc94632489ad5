#pragma once
#include <map>
#include <memory>

#include "base/Json.h"
#include "integrations/ads/IAdsLibrary.h"
#include "marketing/ads/AdsConsent.h"
#include "marketing/ads/GuardedAds.h"
#include "runtime/Routine.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class IAnalyticsService;
class IBackend;
class Settings;
class World;

// What the service calls the kinds of places. It sends these numbers.
enum class AdType { INTERSTITIAL, BANNER, REWARDED_VIDEO, SLOTMACHINE, DAILY_REWARD };

// Payload of AdEvent::PAID.
struct AdPaidEventData {
    AdType type;
    AdValue value;
};

// Advertisements by the platform's library: which one when, and how long until the next. Nothing is asked of the library
// before the player has agreed.
class AdService : public IAdService, public Injectable, public Tracked {
public:
    static constexpr double antiSpamTime = 4; // between two videos

    void OnInjected() override;
    ConsentState GetConsentState() const override;
    void ShowConsentForm(Callback<> onClosed) override;
    void ShowPrivacyOptions(Callback<> onClosed) override;
    GdprConsentState GetPersonalizedAdsState() const;
    void UpdateConsent(); // whether the player must be asked

    void Init(const Json& config) override; // after each login
    void UpdateConfig(const Json& config) override;
    void UpdateCooldown(const Json& reply) override;

    bool IsOffered() const override { return true; }
    bool IsExisting(AdId place) const override;
    double Cooldown(AdId place) const override;
    void ShowRewardedAd(AdId place, Callback<bool> onEnded) override;
    void ShowBanner(const BannerPlace& place) override;
    void HideBanner() override;
    float BannerHeight() const override { return library.BannerHeight(); }
    void LoadInterstitial() override;
    void ShowInterstitial() override;

    // --- For developers
    int simulatedError = 0; // nothing can be loaded
    void SetVolume(float volume) { library.SetVolume(volume); }
    void ForgetConsent(); // the next login asks again

private:
    struct Video;
    enum class State { NONE, LOADING, LOADED, SHOWN };
    struct Slot {
        AdKind kind;
        AdType type;
        std::string key;
        double cooldownEnd = 0, loadTimeout = 0; // real time; seconds
        State state = State::NONE;
        bool isOffered = true; // to this player
        std::shared_ptr<Video> wish = nullptr; // the last one, while it loads
    };
    using SlotPtr = std::shared_ptr<Slot>;

    void Read(const Json& config, bool isNew);
    StoredConsents ReadConsents() const;
    void AskForTracking(const Callback<>& onAnswered);
    void StartLibrary();
    void MakeRoomForBanner();
    void LoadBanner();
    void RenewBanner();
    void Remove(Slot& banner);
    void LoseBanner(Slot& banner);
    void ApplySound(); // they are as silent as the game
    SlotPtr Find(AdId place) const;
    SlotPtr Find(AdType type) const;
    void Load(const SlotPtr& slot, std::function<void(const AdError&)> onDone);
    void Show(const SlotPtr& slot, const std::shared_ptr<Video>& video);
    void OnError(const Slot& slot, const AdError& error);
    void TellPlayer(const AdError& error);
    void Cover(const SlotPtr& slot); // nothing is drawn below an advertisement that fills the screen
    void Uncover();
    Routine NoticeReturn(SlotPtr slot);
    static void Free(Slot& slot); // for the next one
    static Routine EndUnrewarded(std::shared_ptr<Video> video);
    void ForgetWishes();
    Routine LimitLoading(std::shared_ptr<Video> video, double seconds);
    template <class... Args>
    std::function<void(Args...)> Once(std::type_identity_t<std::function<void(Args...)>> action);
    template <class... Args>
    std::function<void(Args...)> WhileShown(AdKind kind, std::type_identity_t<std::function<void(Args...)>> action);
    static std::string_view NameOf(const Slot& slot);
    void Log(std::string_view what, std::string_view type);
    double Now() const;

    Inject<IAdsLibrary> bareLibrary{this};
    GuardedAds library{bareLibrary};
    Inject<IAnalyticsService> analytics{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<IBackend> backend{this};
    Inject<pino::Settings> settings{this};
    Inject<World> world{this};

    std::map<AdType, SlotPtr> slots;
    bool isEnabled = false, isUpdating = false, isPrepared = false, isStarted = false;
    bool wantsBanner = false, isCovered = false;
    BannerPlace bannerPlace;
    double lastVideo = -antiSpamTime;
};

} // namespace pino
