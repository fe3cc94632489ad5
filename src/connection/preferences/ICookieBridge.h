#pragma once
#include <optional>
#include <string>

#include "base/Signal.h"

namespace pino {

// The store that all apps of the service on this device share.
class ICookieBridge {
public:
    virtual ~ICookieBridge() = default;
    // Reads it; onGetAll always follows, also when there is no such store.
    virtual void GetAll() = 0;
    virtual std::optional<std::string> Get(const std::string& key) const = 0;
    virtual void Set(const std::string& key, const std::string& value) = 0;

    Signal<> onGetAll;
    Signal<std::string> onUpdate; // another app changed this key
};

// For devices where apps share nothing, as on desktops.
class NoCookieBridge : public ICookieBridge {
public:
    void GetAll() override { onGetAll.Dispatch(); }
    std::optional<std::string> Get(const std::string&) const override { return {}; }
    void Set(const std::string&, const std::string&) override {}
};

} // namespace pino
