#pragma once
#include <optional>

#include "base/Callback.h"
#include "base/Json.h"
#include "runtime/Geometry.h"

namespace pino {

// Whether the player must be asked before advertisements may know who he is. The numbers are the consent framework's.
enum class ConsentState { UNKNOWN, NOT_REQUIRED, REQUIRED, OBTAINED };

// The places for advertisements.
enum class AdId { SELECT_TABLE, SLOTMACHINE, INTERSTITIAL, REWARDED_VIDEO, SLOTMACHINE_VIDEO, DAILY_VIDEO };

// Where a banner lies: along the upper or the lower edge, or with its upper left corner at a pixel of the screen.
struct BannerPlace {
    bool isTop = false;
    std::optional<Vec2> corner = {};
};

class IAdService {
public:
    virtual ~IAdService() = default;
    virtual ConsentState GetConsentState() const = 0;
    // Tells when the player has closed the form, whatever he chose.
    virtual void ShowConsentForm(Callback<> onClosed) = 0;

    virtual bool IsExisting(AdId place) const = 0; // something can be shown there
    virtual double Cooldown(AdId place) const = 0; // seconds until it may be shown again; 0: now
    // Tells exactly once whether the player has seen it to its end.
    virtual void ShowRewardedAd(AdId place, Callback<bool> onEnded) = 0;

    // Whether something may be shown there now.
    bool IsDue(AdId place) const { return IsExisting(place) && Cooldown(place) <= 0; }

    // --- Nothing of this happens in builds without advertisements
    virtual bool IsOffered() const { return false; }
    virtual void Init(const Json& /*config*/) {}         // after each login
    virtual void UpdateConfig(const Json& /*config*/) {} // after a purchase
    virtual void UpdateCooldown(const Json& /*reply*/) {}
    virtual void ShowPrivacyOptions(Callback<> onClosed) { onClosed(); }
    virtual void ShowBanner(const BannerPlace& /*place*/) {}
    virtual void HideBanner() {}
    virtual float BannerHeight() const { return 0; } // in pixels
    virtual void LoadInterstitial() {}
    virtual void ShowInterstitial() {} // when it is time for one
};

// For builds without advertisements.
class NoAds : public IAdService {
public:
    ConsentState GetConsentState() const override { return ConsentState::NOT_REQUIRED; }
    void ShowConsentForm(Callback<> onClosed) override { onClosed(); }
    bool IsExisting(AdId) const override { return false; }
    double Cooldown(AdId) const override { return 0; }
    void ShowRewardedAd(AdId, Callback<bool> onEnded) override { onEnded(false); }
};

} // namespace pino
