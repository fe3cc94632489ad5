#pragma once
#include <string>

#include "base/Callback.h"

namespace pino {

// A social network whose account can log in here. Programs for which none is configured have no such service, and offer
// nothing of it.
class IFacebookService {
public:
    // How the player has left the network's login.
    enum class LoginResult { LOGGED_IN, CANCELLED, FAILED };

    virtual ~IFacebookService() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0; // asynchronous: look at IsInitialized
    virtual bool IsLoggedIn() const = 0;
    virtual void LogIn(Callback<LoginResult> onResult) = 0;
    virtual std::string AccessToken() const = 0; // a secret
};

} // namespace pino
