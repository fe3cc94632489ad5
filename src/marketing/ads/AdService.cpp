/*
 * Decides when the platform's library loads and shows advertisements, and tells the game what
 * became of them. The backend's config fills slots by type, and each slot moves from NONE over
 * LOADING and LOADED to SHOWN. Nothing is loaded before StartLibrary has found consent and set
 * isStarted, so Init and UpdateConsent come first. Answers of the library return through Once or
 * WhileShown, which tie them to the life of the service. A rewarded video is carried by a Video
 * that tells its end once, whether by reward, failure, timeout or stop. The banner has its own
 * path, because it is wanted, hidden and renewed while the screens change.
 */
#include "marketing/ads/AdService.h"

#include "base/Log.h"
#include "connection/backend/IBackend.h"
#include "core/config/AppConfig.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessagePopupView.h"
#include "events/AdEvent.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/SettingsEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "profile/Settings.h"
#include "protocol/GameMessages.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"

namespace pino {

namespace {

// LevelOf logs this code as mere information, and TellPlayer has a separate event for it.
constexpr int noFill = 3;
// Both tables are indexed by AdType, so their order must follow that enum. A new type needs an
// entry in each.
constexpr const char* configNames[] = {"Interstitial data", "BannerData", "RewardedAd data", "RewardedAd data", "RewardedAd data"};
constexpr std::string_view typeNames[] = {"INTERSTITIAL", "BANNER", "REWARDED_VIDEO", "SLOTMACHINE", "DAILY_REWARD"};

AdKind KindOf(AdType type) {
    return type == AdType::BANNER ? AdKind::BANNER : type == AdType::INTERSTITIAL ? AdKind::INTERSTITIAL : AdKind::REWARDED;
}

// Codes outside 1 to 3 count as ERROR, among them the -1 that GuardedAds reports when a call
// breaks.
BackendLogType LevelOf(int errorCode) {
    using enum BackendLogType;
    return errorCode == 1 ? CRITICAL : errorCode == 2 ? WARNING : errorCode == noFill ? INFO : ERROR;
}

} // namespace

// One wish to see a video, from the press to its only end.
struct AdService::Video : IProgress {
    explicit Video(Callback<bool> anEnd) : onEnded(std::move(anEnd)) {}
    Callback<bool> onEnded;
    bool isLoaded = false, isOver = false;

    // Setting isLoaded also ends the progress and keeps LimitLoading from reporting a timeout. The
    // exchange lets the first end win: a reward after a timeout changes nothing.
    void End(bool isRewarded) {
        isLoaded = true;
        if (!std::exchange(isOver, true)) onEnded(isRewarded);
    }
    // Ends nothing by itself: the listener that ShowRewardedAd adds calls End(false).
    void Stop() override { onStopped.Dispatch(); }
    float Progress() const override { return isLoaded ? 1 : 0; }
    ProgressType Type() const override { return ProgressType::INVISIBLE; }
};

// type_identity_t keeps the arguments from being deduced, so callers name them, as in
// Once<AdError>, and can pass a plain lambda.
template <class... Args>
std::function<void(Args...)> AdService::Once(std::type_identity_t<std::function<void(Args...)>> action) {
    return OnceOnMainThread<Args...>(world->Queue(), *this, std::move(action));
}

// A banner changes while it lies there, and each of its pictures is pressed and paid; but the same moment counts once.
template <class... Args>
std::function<void(Args...)> AdService::WhileShown(AdKind kind, std::type_identity_t<std::function<void(Args...)>> action) {
    if (kind != AdKind::BANNER) return Once<Args...>(std::move(action));
    // The queue and the life are captured by themselves, so that a late call touches no member of
    // a service that is gone. Life is tested again in the posted part, since the service may end
    // in between. Each wrapper has its own last moment: two payments at 12.5 count once, but an
    // opening and a payment at 12.5 both count.
    return [=, this, life = std::weak_ptr<const void>(Life()), queue = &world->Queue(), last = std::make_shared<double>(-1)](Args... args) {
        if (life.expired()) return;
        queue->Post([=, this] {
            if (!life.expired() && std::exchange(*last, Now()) != Now()) action(args...);
        });
    };
}

double AdService::Now() const { return world->GetClock().RealTime(); }

// All videos are one to the operators, except for what they earn.
std::string_view AdService::NameOf(const Slot& slot) {
    return typeNames[int(slot.kind == AdKind::REWARDED ? AdType::REWARDED_VIDEO : slot.type)];
}

// The blank at the end is part of the text for what is not "AdShow": "[AdShow] type: BANNER", but
// "[AdPaid] type: BANNER ".
void AdService::Log(std::string_view what, std::string_view type) {
    backend->Log(fmt::format("[{}] type: {}{}", what, type, what == "AdShow" ? "" : " "), BackendLogType::INFO);
}

// --- What there is

// Places stay as the first login has made them, with all that is loaded, until the player buys something: then they are new.
void AdService::Read(const Json& config, bool isNew) {
    // With isNew the keys come from the config; otherwise known slots keep theirs, and just
    // cooldown, timeout and offer are renewed. The switch may come as a boolean or as text.
    const Json& enabled = Member(config, "enabled");
    isEnabled = enabled == true || enabled == "true";
    // Kept for the comparison at the end, when its slot may have been replaced or withdrawn.
    const SlotPtr oldBanner = Find(AdType::BANNER);
    // Slots are withdrawn, not erased: what the config names again is offered again below, with
    // its state and what it has loaded.
    for (const auto& [type, slot] : slots) slot->isOffered = false;
    std::map<AdType, const Json*> offers; // the last of each type
    for (const Json& object : Member(config, "objects"))
        if (const int number = ReadInt(object, "type"); number >= 0 && number <= int(AdType::DAILY_REWARD))
            offers[AdType(number)] = &object;
    for (const auto& [type, object] : offers) {
        const auto known = slots.find(type);
        std::string key = ReadText(*object, "key");
        if (isNew && key.empty()) backend->Log(fmt::format("[AdError] {} set but key invalid", configNames[int(type)]), BackendLogType::ERROR);
        // Without a usable new key the slot falls back on the one it has. A type that has no slot
        // yet is skipped, and so is a rewarded type whose new config lacks the key: it stays
        // withdrawn.
        if (!isNew || key.empty()) {
            if (known == slots.end() || (isNew && KindOf(type) == AdKind::REWARDED)) continue;
            key = known->second->key;
        }
        SlotPtr& slot = slots[type];
        // An unchanged key keeps the slot and its state. A changed one gets a fresh slot in state
        // NONE, while callbacks still under way hold the old one by their own pointer.
        if (!slot || slot->key != key) slot = std::make_shared<Slot>(Slot{KindOf(type), type, key});
        // The config gives seconds from now, the slot keeps the moment: 30 read at 100 becomes
        // 130.
        slot->cooldownEnd = Now() + ReadInt(*object, "coolDown");
        // Milliseconds become whole seconds, rounded down: 7500 gives 7.
        slot->loadTimeout = std::floor(ReadNumber(*object, "loadingTimeout") / 1000);
        slot->isOffered = true;
    }
    // The library still holds the old banner under its old key, so it must go before a new one is
    // shown.
    if (oldBanner && Find(AdType::BANNER) != oldBanner) Remove(*oldBanner);
}

// A withdrawn slot counts as missing, though it is still in the map. Callers must expect null.
AdService::SlotPtr AdService::Find(AdType type) const {
    const auto found = slots.find(type);
    return found == slots.end() || !found->second->isOffered ? nullptr : found->second;
}

// Two places share the one banner slot, so they also share its state and cooldown.
AdService::SlotPtr AdService::Find(AdId place) const {
    switch (place) {
    case AdId::SELECT_TABLE:
    case AdId::SLOTMACHINE: return Find(AdType::BANNER);
    case AdId::INTERSTITIAL: return Find(AdType::INTERSTITIAL);
    case AdId::REWARDED_VIDEO: return Find(AdType::REWARDED_VIDEO);
    case AdId::SLOTMACHINE_VIDEO: return Find(AdType::SLOTMACHINE);
    case AdId::DAILY_VIDEO: return Find(AdType::DAILY_REWARD);
    }
    return nullptr;
}

bool AdService::IsExisting(AdId place) const { return isStarted && isEnabled && Find(place); }

// A missing slot gives infinity, so tests for a cooldown above 0 refuse it as well. With an end at
// 130 it answers 30 at 100, and 0 from 130 on.
double AdService::Cooldown(AdId place) const {
    const SlotPtr slot = Find(place);
    return slot ? std::max(slot->cooldownEnd - Now(), 0.0) : std::numeric_limits<double>::infinity();
}

void AdService::UpdateConfig(const Json& config) {
    Read(config, true);
    dispatcher->Dispatch(AdEvent::COOLDOWN_UPDATE);
    // A banner that a screen still wants comes back at its last place; otherwise one is loaded
    // ahead, unseen.
    if (!IsExisting(AdId::SELECT_TABLE)) HideBanner();
    else wantsBanner ? ShowBanner(bannerPlace) : LoadBanner();
}

void AdService::UpdateCooldown(const Json& reply) {
    const Json& objects = Member(reply, "objects");
    const Json first = objects.is_array() && !objects.empty() ? objects[0] : Json(); // none: the next one after a game need not wait
    const int type = ReadInt(first, "type");
    // The number comes from outside and must be in range before it becomes an AdType.
    if (type < 0 || type > int(AdType::DAILY_REWARD)) return;
    if (const SlotPtr slot = Find(AdType(type))) slot->cooldownEnd = Now() + ReadInt(first, "coolDown");
    dispatcher->Dispatch(AdEvent::COOLDOWN_UPDATE);
}

void AdService::OnInjected() {
    dispatcher->AddListener(SettingsEvent::SOUND_CHANGED, this, &AdService::ApplySound);
    // EnumValue lets events of different enums stand in one list.
    for (const EnumValue end : {EnumValue(AppEvent::ENTERED_GAME), EnumValue(AppEvent::ENTERED_TOURNAMENT), EnumValue(SocketEvent::CONNECTION_LOST),
                                EnumValue(ProfileEvent::LOGOUT)})
        dispatcher->AddListener(end, this, &AdService::ForgetWishes);
    auto& screen = world->System<Screen>();
    // A banner loaded for the old width or insets is thrown away and loaded anew.
    screen.onOrientationChanged.AddListener(this, &AdService::RenewBanner);
    screen.onSafeInsetsChanged.AddListener(this, &AdService::RenewBanner);
}

void AdService::ApplySound() {
    // Before the start this does nothing; StartLibrary calls it again, so a change made earlier is
    // not lost.
    if (isStarted) library.SetMuted(!IsSoundActive(settings->Sound()));
}

// --- Consent

void AdService::Init(const Json& config) {
    // Until a consent update has succeeded, a login counts as the first one and its keys are
    // taken. Later logins keep the keys.
    Read(config, !isPrepared);
    if (!isPrepared || library.Consent() == ConsentState::UNKNOWN) UpdateConsent();
}

void AdService::UpdateConsent() {
    // One update at a time. The flag falls with the answer, also when the call itself breaks,
    // because GuardedAds then reports an error. After an error isPrepared stays as it was, so a
    // first update that failed is tried again at the next Init.
    if (std::exchange(isUpdating, true)) return;
    library.UpdateConsent(Once<AdError>([this](AdError error) {
        isUpdating = false;
        if (error.code) return;
        isPrepared = true;
        // Acts on a change in either direction: permission that is new starts the library,
        // permission that is gone ends it.
        if (library.CanRequestAds() != isStarted) StartLibrary();
    }));
}

void AdService::ForgetConsent() {
    library.ForgetConsent();
    StartLibrary();
}

// The order must be that of the fields in StoredConsents: purposes, vendors, legitimate interests,
// additional.
StoredConsents AdService::ReadConsents() const {
    return {library.StoredConsent("IABTCF_PurposeConsents"), library.StoredConsent("IABTCF_VendorConsents"),
            library.StoredConsent("IABTCF_PurposeLegitimateInterests"), library.StoredConsent("IABTCF_AddtlConsent")};
}

GdprConsentState AdService::GetPersonalizedAdsState() const { return HasConsent(ReadConsents(), {&mainAdVendor, 1}); }

// Also ends what was allowed before.
void AdService::StartLibrary() {
    const bool isAllowed = library.CanRequestAds();
    if (!isAllowed && !isStarted) return; // nobody hears of him
    const StoredConsents stored = ReadConsents();
    // The networks hear of the consent before the library starts. Limited is passed on as a no,
    // for just Accepted counts here.
    for (const std::string_view vendor : mediatedAdVendors)
        library.SetNetworkConsent(std::string(vendor), HasConsent(stored, {&vendor, 1}) == GdprConsentState::Accepted);
    // Must be set before ApplySound and LoadBanner, which do nothing while it is false.
    isStarted = isAllowed;
    if (isAllowed) {
        library.Start({}, Once<std::vector<IAdsLibrary::Network>>([](const auto& networks) {
                          for (const auto& [name, isReady] : networks)
                              log::Info("[ADSERVICE] Adapter: {}{}", name, isReady ? " is initialized." : " not ready.");
                      }));
        ApplySound();
        LoadBanner();
    } else {
        HideBanner();
    }
    dispatcher->Dispatch(AdEvent::COOLDOWN_UPDATE);
}

// Unknown only while the answer is still on its way: whoever waits for it goes on in any case. Only phones have the forms.
ConsentState AdService::GetConsentState() const {
    if (!world->System<AppConfig>().IsMobileFlow()) return ConsentState::OBTAINED;
    const ConsentState state = library.Consent();
    // UNKNOWN with no update running means that no answer will come, for example after an error.
    // It turns into NOT_REQUIRED so that nobody waits for it.
    return state == ConsentState::UNKNOWN && !isUpdating ? ConsentState::NOT_REQUIRED : state;
}

// The library has no form before it knows whether one is needed.
void AdService::ShowConsentForm(Callback<> onClosed) {
    // onClosed is called on this path too, since the caller waits for it to go on.
    if (!isPrepared) return onClosed();
    library.ShowConsentForm(Once<AdError>([this, onClosed](AdError error) {
        // After an error, or while consent is still REQUIRED, the state of the library is left as
        // it is; the question about tracking follows in both cases.
        if (!error.code && library.Consent() != ConsentState::REQUIRED) StartLibrary();
        AskForTracking(onClosed);
    }));
}

// Whoever asks for them sees them, or that they do not come.
void AdService::ShowPrivacyOptions(Callback<> onClosed) {
    const auto fail = [this, onClosed] {
        ShowError(*world, "lang/generic/no_answer");
        onClosed();
    };
    if (!isPrepared) return fail();
    library.ShowPrivacyOptions(Once<AdError>([=, this](AdError error) {
        if (error.code) return fail();
        StartLibrary();
        AskForTracking(onClosed);
    }));
}

// Whoever has just refused is not asked for more.
void AdService::AskForTracking(const Callback<>& onAnswered) {
    // Limited is not a refusal here: such a player is still asked.
    if (GetPersonalizedAdsState() == GdprConsentState::Declined) onAnswered();
    else analytics->AskForPermission(onAnswered);
}

// --- Showing

void AdService::Load(const SlotPtr& slot, std::function<void(const AdError&)> onDone) {
    // What is loaded already is answered at once, before Load returns, so callers must have their
    // own state ready. A slot that is loading or shown answers "busy", and its running load goes
    // on undisturbed.
    if (slot->state == State::LOADED) return onDone({});
    if (slot->state != State::NONE) return onDone({-1, "busy"});
    slot->state = State::LOADING;
    library.Load(slot->kind, slot->key, Once<AdError>([=, this](AdError error) {
                      if (simulatedError) error = {simulatedError, "simulated"};
                      // The state is set before onDone, because onDone may call Show, which sets
                      // SHOWN. The other way round would overwrite that.
                      slot->state = error.code ? State::NONE : State::LOADED;
                      if (error.code) OnError(*slot, error);
                      onDone(error);
                  }));
}

void AdService::OnError(const Slot& slot, const AdError& error) {
    backend->Log(fmt::format("[AdError] type: {} {}", NameOf(slot), error.text), LevelOf(error.code));
}

void AdService::TellPlayer(const AdError& error) {
    dispatcher->Dispatch(error.code == noFill ? AdEvent::ERROR_NO_FILL : AdEvent::ERROR_UNKNOWN);
}

void AdService::Cover(const SlotPtr& slot) {
    // The flag pairs the events: one APP_BACKGROUND for one APP_FOREGROUND, however often opening
    // or closing is told.
    if (std::exchange(isCovered, true)) return;
    dispatcher->Dispatch(AppEvent::APP_BACKGROUND);
    world->Routines().Start(NoticeReturn(slot));
}

void AdService::Uncover() {
    if (std::exchange(isCovered, false)) dispatcher->Dispatch(AppEvent::APP_FOREGROUND);
}

// What the player presses reaches the game again: the advertisement has gone without a word, and the next one may come.
Routine AdService::NoticeReturn(SlotPtr slot) {
    // The service may be gone when the wait ends, so self is tested before a member is used. A
    // normal closing clears isCovered and ends the routine without effect; a key or press while
    // still covered does the work of the closing.
    const Ref<AdService> self = this;
    const Input& input = world->System<Input>();
    co_await Seconds(0, [=, &input] {
        return !self || !self->isCovered || input.FirstKeyDown() != Key::NONE || input.WentDown(PointerButton::LEFT);
    });
    if (!self || !self->isCovered) co_return;
    Uncover();
    Free(*slot);
}

void AdService::Free(Slot& slot) {
    // Other states stay: a closing told late must not discard what has been loaded for the next
    // time.
    if (slot.state == State::SHOWN) slot.state = State::NONE;
}

// video is null for banners and interstitials. The callbacks hold slot and video by shared
// pointers, so both outlive a new config.
void AdService::Show(const SlotPtr& slot, const std::shared_ptr<Video>& video) {
    slot->state = State::SHOWN;
    const auto close = [=, this] {
        Free(*slot);
        Uncover();
    };
    library.Show(slot->kind, slot->key,
                  {.onOpened = WhileShown<>(slot->kind, [=, this] {
                       Log("AdShow", NameOf(*slot));
                       if (slot->kind != AdKind::BANNER) Cover(slot);
                   }),
                   .onRewarded = Once<>([=, this] {
                       // Ends the wish at once, without waiting for the closing.
                       if (video && !video->isOver) video->End(true);
                   }),
                   .onClosed = WhileShown<>(slot->kind, [=, this] {
                       Log("AdDismissed", NameOf(*slot));
                       if (slot->kind == AdKind::BANNER) return; // what it had opened: the strip stays
                       // Frees the slot first, since LoadInterstitial below loads just in state
                       // NONE.
                       close();
                       if (video) world->Routines().Start(EndUnrewarded(video));
                       if (slot->kind != AdKind::INTERSTITIAL) return;
                       LoadInterstitial();
                       dispatcher->Dispatch(AdEvent::CLOSED);
                   }),
                   .onFailed = Once<AdError>([=, this](AdError error) {
                       // A failed banner gives its room back. A failed video first answers its
                       // caller with false, then tells the player why. A failed interstitial is
                       // just freed, without the CLOSED event.
                       OnError(*slot, error);
                       if (slot->kind == AdKind::BANNER) return LoseBanner(*slot);
                       close();
                       if (!video) return;
                       video->End(false);
                       TellPlayer(error);
                   }),
                   .onPaid = WhileShown<AdValue>(slot->kind, [=, this](AdValue value) {
                       // Here the own type is logged, such as SLOTMACHINE, where NameOf would say
                       // REWARDED_VIDEO.
                       Log("AdPaid", typeNames[int(slot->type)]);
                       dispatcher->Dispatch(AdEvent::PAID, AdPaidEventData{slot->type, std::move(value)});
                   })});
}

// The reward may be told after the closing: some advertisers ask their own service first.
Routine AdService::EndUnrewarded(std::shared_ptr<Video> video) {
    // Static, and it owns the video, so it needs no service. If the reward comes within these 60
    // seconds, End(false) has no effect.
    co_await Seconds(60);
    video->End(false);
}

void AdService::ShowRewardedAd(AdId place, Callback<bool> onEnded) {
    const SlotPtr slot = Find(place);
    // Nothing to show is told in a popup, while the refusals below are silent; both answer false.
    if (!slot || slot->kind != AdKind::REWARDED || !isStarted) {
        ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE,
                         "lang/generic/info", "lang/errors/codes/ERROR_UNKNOWN");
        return onEnded(false);
    }
    const bool isAwaited = slot->wish && !slot->wish->isOver;
    // After a video accepted at 100, a press at 103 is refused and one at 104 passes. lastVideo
    // starts at -4, so a press at time 0 passes too.
    if (isAwaited || Now() - lastVideo < antiSpamTime || Cooldown(place) > 0) return onEnded(false);
    lastVideo = Now();

    const auto video = std::make_shared<Video>(std::move(onEnded));
    // The listener is kept inside the video, so it captures a plain pointer: a shared one would
    // keep the video alive forever.
    video->onStopped.AddListener(this, [=, this, request = video.get()] {
        request->End(false);
        dispatcher->Dispatch(AdEvent::REWARDED_VIDEO_STOPPED_LOADING);
    });
    dispatcher->Dispatch(AdEvent::REWARDED_VIDEO_START_LOADING);
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, video);
    world->Routines().Start(LimitLoading(video, slot->loadTimeout));
    // Set before Load, which may answer at once. If a load for an earlier wish that is over still
    // runs, its callback finds this newer wish here and serves it.
    slot->wish = video;
    if (slot->state == State::LOADING) return; // for somebody who has not waited so long
    Free(*slot); // whoever can press has none before him, though its end was never told
    Load(slot, [=, this](const AdError& error) {
        // Taking the wish out of the slot marks the end of loading: from here on it blocks no
        // banner, and ForgetWishes no longer finds it.
        const auto wish = std::exchange(slot->wish, nullptr);
        // The slot stays LOADED, so the next press shows this one without waiting.
        if (wish->isOver) return; // what comes too late waits for the next one
        wish->isLoaded = true;
        if (!error.code) return Show(slot, wish);
        TellPlayer(error);
        wish->End(false);
    });
}

Routine AdService::LimitLoading(std::shared_ptr<Video> video, double seconds) {
    const std::weak_ptr<const void> self = Life();
    co_await Seconds(seconds);
    // End sets isLoaded as well, so a stopped wish is not reported as timed out. The load itself
    // is not cancelled here.
    if (self.expired() || video->isLoaded) co_return;
    backend->Log("[AdError] type: REWARDED_VIDEO Rewarded ad load timed out", BackendLogType::INFO);
    video->End(false);
    dispatcher->Dispatch(AdEvent::ERROR_NO_FILL);
}

// Whoever has gone elsewhere meanwhile, such as to a table, is not followed by what he waited for.
void AdService::ForgetWishes() {
    for (const auto& [type, slot] : slots)
        if (slot->wish && !slot->wish->isOver) slot->wish->Stop();
}

void AdService::ShowBanner(const BannerPlace& place) {
    const SlotPtr slot = Find(AdType::BANNER);
    const auto isAwaited = [](const auto& each) { return each.second->wish && !each.second->wish->isOver; };
    if (!slot || !isStarted || std::ranges::any_of(slots, isAwaited)) return; // it has made room for a video
    // Remembered before anything is loaded: the callback in LoadBanner looks at it when the banner
    // arrives.
    wantsBanner = true;
    bannerPlace = place;
    // Fractions are cut off towards zero: 10.7 becomes 10, and -10.7 becomes -10.
    if (auto& corner = bannerPlace.corner) corner = Vec2{std::trunc(corner->x), std::trunc(corner->y)};
    library.ShowBannerAt(bannerPlace);
    // A banner that is shown already just gets its new room; LoadBanner then returns at once.
    if (slot->state == State::SHOWN) MakeRoomForBanner();
    LoadBanner();
}

// Nothing of the game lies below it.
void AdService::MakeRoomForBanner() { world->System<Screen>().SetBanner(bannerPlace.isTop ? BannerHeight() : 0); }

// It waits unseen until a screen has room for it.
void AdService::LoadBanner() {
    const SlotPtr slot = Find(AdType::BANNER);
    // LOADED is let through: Load answers at once, and a banner that has waited unseen is shown.
    if (!slot || !isStarted || slot->state == State::LOADING || slot->state == State::SHOWN) return;
    Load(slot, [=, this](const AdError& error) {
        if (error.code) return world->System<Screen>().SetBanner(0);
        // While it loaded, the screen may have closed or a new config replaced the slot. The
        // banner then stays loaded and unseen.
        if (!wantsBanner || slot != Find(AdType::BANNER)) return;
        MakeRoomForBanner(); // not before: the screen would jump each time when there is none
        Show(slot, nullptr);
    });
}

void AdService::HideBanner() {
    if (!std::exchange(wantsBanner, false)) return;
    world->System<Screen>().SetBanner(0);
    const SlotPtr slot = Find(AdType::BANNER);
    if (!slot) return;
    // Hidden is not lost: back in LOADED, it can be shown again without a new load.
    if (slot->state == State::SHOWN) slot->state = State::LOADED;
    library.HideBanner(slot->key);
}

void AdService::Remove(Slot& banner) {
    // A banner that is still loading is left alone, since its callback will yet set the state.
    if (banner.state != State::LOADED && banner.state != State::SHOWN) return;
    banner.state = State::NONE;
    library.HideBanner(banner.key);
}

// The room for it goes, too.
void AdService::LoseBanner(Slot& banner) {
    // Must come before Remove, which resets the state that is tested here.
    if (banner.state == State::SHOWN) world->System<Screen>().SetBanner(0);
    Remove(banner);
}

// There is other room for it now.
void AdService::RenewBanner() {
    if (const SlotPtr slot = Find(AdType::BANNER)) Remove(*slot);
    wantsBanner ? ShowBanner(bannerPlace) : LoadBanner();
}

void AdService::LoadInterstitial() {
    const SlotPtr slot = Find(AdType::INTERSTITIAL);
    // Nobody waits for the result, and Load has already logged an error.
    if (slot && isStarted && slot->state == State::NONE) Load(slot, [](const AdError&) {});
}

void AdService::ShowInterstitial() {
    const SlotPtr slot = Find(AdType::INTERSTITIAL);
    // IsExisting also proves that slot is not null, which the next line relies on.
    if (!IsExisting(AdId::INTERSTITIAL) || Cooldown(AdId::INTERSTITIAL) > 0) return;
    // One that is not ready is loaded for a later time; it does not pop up when it arrives.
    slot->state == State::LOADED ? Show(slot, nullptr) : LoadInterstitial();
}

} // namespace pino
