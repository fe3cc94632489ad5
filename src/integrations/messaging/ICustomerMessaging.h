#pragma once
#include <functional>
#include <map>
#include <string>
#include <variant>

#include "base/DeferredSignal.h"

namespace pino {

// Writes to players, in the game and outside.
class ICustomerMessaging {
public:
    using Properties = std::map<std::string, std::variant<std::string, int, double>>;
    // Gets the text of a message that is about to be shown, and returns what is shown instead. On the main thread.
    using Writer = std::function<std::string(const std::string& message)>;

    virtual ~ICustomerMessaging() = default;
    virtual void Initialize(Writer writer) = 0;
    virtual void ChangeUser(const std::string& uid) = 0;
    virtual void SetUserLanguage(const std::string& code) = 0;
    virtual void LogCustomEvent(const std::string& name, const Properties& properties = {}) = 0;
    // A link in a message that the player followed. On the main thread.
    DeferredSignal<std::string> onDeeplink;
};

// For builds that write to nobody.
class NoCustomerMessaging : public ICustomerMessaging {
public:
    void Initialize(Writer) override {}
    void ChangeUser(const std::string&) override {}
    void SetUserLanguage(const std::string&) override {}
    void LogCustomEvent(const std::string&, const Properties&) override {}
};

} // namespace pino
