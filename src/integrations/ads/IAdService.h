#pragma once
#include "base/Callback.h"
#include "base/Signal.h"

namespace pino {

// Whether the player must be asked before advertisements may know who he is. The numbers are the consent
// framework's.
enum class ConsentState { UNKNOWN, NOT_REQUIRED, REQUIRED, OBTAINED };

// The places for advertisements.
enum class AdId { SLOTMACHINE = 1, REWARDED_VIDEO = 3, SLOTMACHINE_VIDEO = 4, DAILY_VIDEO = 5 };

class IAdService {
public:
    virtual ~IAdService() = default;
    virtual ConsentState GetConsentState() const = 0;
    Signal<> onConsentInfoUpdated; // it is no longer UNKNOWN
    // Tells when the player has closed the form, whatever he chose.
    virtual void ShowConsentForm(Callback<> onClosed) = 0;
    // The form again, for who thinks better of it.
    virtual void ShowPrivacyOptions(Callback<> onClosed) { onClosed(); }

    virtual bool IsExisting(AdId place) const = 0; // something can be shown there
    virtual double Cooldown(AdId place) const = 0; // seconds until it may be shown again; 0: now
    // Tells exactly once whether the player has seen it to its end.
    virtual void ShowRewardedAd(AdId place, Callback<bool> onEnded) = 0;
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
