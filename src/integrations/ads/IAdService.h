#pragma once
#include "base/Callback.h"
#include "base/Signal.h"

namespace pino {

// Whether the player must be asked before advertisements may know who he is. The numbers are the consent
// framework's.
enum class ConsentState { UNKNOWN, NOT_REQUIRED, REQUIRED, OBTAINED };

class IAdService {
public:
    virtual ~IAdService() = default;
    virtual ConsentState GetConsentState() const = 0;
    Signal<> onConsentInfoUpdated; // it is no longer UNKNOWN
    // Tells when the player has closed the form, whatever he chose.
    virtual void ShowConsentForm(Callback<> onClosed) = 0;
    // The form again, for who thinks better of it.
    virtual void ShowPrivacyOptions(Callback<> onClosed) = 0;
};

// For builds without advertisements.
class NoAds : public IAdService {
public:
    ConsentState GetConsentState() const override { return ConsentState::NOT_REQUIRED; }
    void ShowConsentForm(Callback<> onClosed) override { onClosed(); }
    void ShowPrivacyOptions(Callback<> onClosed) override { onClosed(); }
};

} // namespace pino
