#pragma once
#include <string>

#include "base/Callback.h"
#include "base/DeferredSignal.h"

namespace pino {

// Names of this device that advertisers know.
struct AdvertisingIds {
    std::string attributionId, amazonAdId, googleAdId, iosAdId;
};

// Finds out which advertisement brought a player here.
class IAttributionService {
public:
    virtual ~IAttributionService() = default;
    virtual bool IsEnabled() const = 0;
    virtual void RequestIds(Callback<const AdvertisingIds&> onIds) = 0;
    virtual void ForgetDevice() = 0; // for good

    virtual void Start(const std::string& appToken) = 0;
    virtual void SetActive(bool isActive) = 0;
    virtual void TrackEvent(const std::string& token) = 0;
    virtual void TrackRevenue(double amount, const std::string& currency) = 0;
    // The link that a player followed before he had the game. On the main thread.
    DeferredSignal<std::string> onDeeplink;
};

// For builds that nobody advertises.
class NoAttribution : public IAttributionService {
public:
    bool IsEnabled() const override { return false; }
    void RequestIds(Callback<const AdvertisingIds&> onIds) override { onIds({}); }
    void ForgetDevice() override {}
    void Start(const std::string&) override {}
    void SetActive(bool) override {}
    void TrackEvent(const std::string&) override {}
    void TrackRevenue(double, const std::string&) override {}
};

} // namespace pino
