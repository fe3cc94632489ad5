#pragma once
#include <string>
#include <vector>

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

    // Something for friends in the network, such as an invitation. Without receivers the player chooses them there.
    struct Request {
        std::vector<std::string> to;
        std::string title, message, data;
    };
    enum class RequestResult { SENT, CANCELLED, FAILED };
    virtual void SendRequest(const Request& request, Callback<RequestResult> onResult) = 0;
    virtual void RequestPermissions(const std::vector<std::string>& names) = 0;
};

} // namespace pino
