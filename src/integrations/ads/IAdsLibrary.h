#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "integrations/ads/IAdService.h"

namespace pino {

enum class AdKind { BANNER, INTERSTITIAL, REWARDED };

struct AdError {
    int code = 0; // 0: none; 3: nobody advertises at the moment
    std::string text = {};
};

struct AdValue {
    std::int64_t micros = 0; // millionths of the currency
    std::string currency = {};
};

// The platform's library for advertisements. It may answer late, from any thread, more than once, or never.
class IAdsLibrary {
public:
    // What becomes of an advertisement on the screen.
    struct Listener {
        std::function<void()> onOpened, onRewarded, onClosed;
        std::function<void(AdError)> onFailed;
        std::function<void(AdValue)> onPaid;
    };

    // What may be shown at all, and how.
    struct Rules {
        bool isForChildren = false;
        std::string highestRating = "T"; // for teenagers
        float volume = 0.8f;
    };

    // Another advertiser whose things the library can show, once it is ready for them.
    struct Network {
        std::string name;
        bool isReady = false;
    };

    virtual ~IAdsLibrary() = default;
    // Nothing leaves the device before.
    virtual void Start(const Rules& rules, std::function<void(std::vector<Network>)> onStarted) = 0;
    virtual void SetMuted(bool isMuted) = 0;
    virtual void SetVolume(float volume) = 0; // from 0 to 1
    virtual void Load(AdKind kind, const std::string& unit, std::function<void(AdError)> onLoaded) = 0;
    virtual void Show(AdKind kind, const std::string& unit, Listener listener) = 0;
    virtual void ShowBannerAt(const BannerPlace& place) = 0;
    virtual void HideBanner(const std::string& unit) = 0;
    virtual float BannerHeight() const = 0; // in pixels, also before one is loaded

    // --- Consent, by the forms of the library
    virtual ConsentState Consent() const = 0;
    virtual bool CanRequestAds() const = 0;
    virtual void UpdateConsent(std::function<void(AdError)> onDone) = 0;
    virtual void ShowConsentForm(std::function<void(AdError)> onDone) = 0;
    virtual void ShowPrivacyOptions(std::function<void(AdError)> onDone) = 0;
    virtual void ForgetConsent() = 0; // as on a new device
    // What the player has agreed to, as it is kept on the device: "IABTCF_PurposeConsents". Empty: nothing.
    virtual std::string StoredConsent(const std::string& key) const = 0;
    // Another network that may show something here.
    virtual void SetNetworkConsent(const std::string& vendor, bool isGiven) = 0;
};

} // namespace pino
