/*
 * Wraps the library for advertisements so that a failing call does not reach the caller. Calls
 * without an answer go through Try, calls with a callback through TryFor, which reports the
 * failure there, and questions through Ask, which falls back on a default. The public methods just
 * choose between these three.
 */
#pragma once
#include "base/Log.h"
#include "integrations/ads/IAdsLibrary.h"
#include "wiring/Inject.h"

namespace pino {

// The library, when it may fail in any call: nobody who shows an advertisement has to think of that.
class GuardedAds {
public:
    // Keeps a reference to the Inject, which must outlive this object; AdService therefore
    // declares bareLibrary before library. The library itself is first used in the calls.
    explicit GuardedAds(const Inject<IAdsLibrary>& aLibrary) : library(aLibrary) {}

    // If this call breaks, onStarted hears nothing, for it has no way to take an error.
    void Start(const IAdsLibrary::Rules& rules, const std::function<void(std::vector<IAdsLibrary::Network>)>& onStarted) {
        Try([&] { library->Start(rules, onStarted); });
    }
    void SetMuted(bool isMuted) { Try([&] { library->SetMuted(isMuted); }); }
    void SetVolume(float volume) { Try([&] { library->SetVolume(volume); }); }
    // A broken call answers through onLoaded, so the slot in AdService does not stay in LOADING.
    void Load(AdKind kind, const std::string& unit, const std::function<void(AdError)>& onLoaded) {
        TryFor(onLoaded, [&] { library->Load(kind, unit, onLoaded); });
    }
    // A broken call looks like a failed showing, which frees the slot and ends the video.
    void Show(AdKind kind, const std::string& unit, const IAdsLibrary::Listener& listener) {
        TryFor(listener.onFailed, [&] { library->Show(kind, unit, listener); });
    }
    void ShowBannerAt(const BannerPlace& place) { Try([&] { library->ShowBannerAt(place); }); }
    void HideBanner(const std::string& unit) { Try([&] { library->HideBanner(unit); }); }
    float BannerHeight() const { return Ask(0.0f, [&] { return library->BannerHeight(); }); }

    // The defaults are the cautious ones: an unknown consent and no permission to request.
    ConsentState Consent() const { return Ask(ConsentState::UNKNOWN, [&] { return library->Consent(); }); }
    bool CanRequestAds() const { return Ask(false, [&] { return library->CanRequestAds(); }); }
    void UpdateConsent(const std::function<void(AdError)>& onDone) { TryFor(onDone, [&] { library->UpdateConsent(onDone); }); }
    void ShowConsentForm(const std::function<void(AdError)>& onDone) { TryFor(onDone, [&] { library->ShowConsentForm(onDone); }); }
    void ShowPrivacyOptions(const std::function<void(AdError)>& onDone) { TryFor(onDone, [&] { library->ShowPrivacyOptions(onDone); }); }
    void ForgetConsent() { Try([&] { library->ForgetConsent(); }); }
    std::string StoredConsent(const std::string& key) const { return Ask(std::string(), [&] { return library->StoredConsent(key); }); }
    void SetNetworkConsent(const std::string& vendor, bool isGiven) { Try([&] { library->SetNetworkConsent(vendor, isGiven); }); }

private:
    template <class F>
    static bool Try(F call) {
        return Guarded("the library for advertisements", call);
    }
    // The callback may run before the call returns. Its code -1 is not the one for no fill, so
    // AdService logs it as an error.
    template <class F>
    static void TryFor(const std::function<void(AdError)>& onError, F call) {
        if (!Try(call)) onError({-1, "the library is broken"});
    }
    // T comes from the default, hence 0.0f and not 0 for a height. The default is overwritten just
    // when the question returns.
    template <class T, class F>
    static T Ask(T otherwise, F question) {
        Try([&] { otherwise = question(); });
        return otherwise;
    }
    const Inject<IAdsLibrary>& library;
};

} // namespace pino
