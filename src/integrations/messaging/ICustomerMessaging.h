#pragma once
#include <string>

namespace pino {

// Writes to players outside the game.
class ICustomerMessaging {
public:
    virtual ~ICustomerMessaging() = default;
    virtual void ChangeUser(const std::string& uid) = 0;
};

// For builds that write to nobody.
class NoCustomerMessaging : public ICustomerMessaging {
public:
    void ChangeUser(const std::string&) override {}
};

} // namespace pino
