#pragma once
#include <string>

#include "base/Callback.h"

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
    virtual void SetActive(bool isActive) = 0;
    virtual void ForgetDevice() = 0; // for good
};

// For builds that nobody advertises.
class NoAttribution : public IAttributionService {
public:
    bool IsEnabled() const override { return false; }
    void RequestIds(Callback<const AdvertisingIds&> onIds) override { onIds({}); }
    void SetActive(bool) override {}
    void ForgetDevice() override {}
};

} // namespace pino
