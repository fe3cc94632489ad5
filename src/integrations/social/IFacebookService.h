#pragma once
#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/Crypto.h"
#include "base/Log.h"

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
    virtual void LogOut() {}

    // Something for friends in the network, such as an invitation. Without receivers the player chooses them there.
    struct Request {
        std::vector<std::string> to;
        std::string title, message, data;
    };
    enum class RequestResult { SENT, CANCELLED, FAILED };
    virtual void SendRequest(const Request& request, Callback<RequestResult> onResult) = 0;
    virtual void RequestPermissions(const std::vector<std::string>& names) = 0;
};

// Stands in for the network while practising: somebody of this name has an account there. The practice service believes
// whoever shares its secret.
class SocialStandIn : public IFacebookService {
public:
    SocialStandIn(std::string aName, std::string aSecret) : name(std::move(aName)), secret(std::move(aSecret)) {}
    static std::string Token(const std::string& name, const std::string& secret) { return name + "." + Sha256(secret + name + secret); }

    LoginResult next = LoginResult::LOGGED_IN; // how the player leaves the network's login
    RequestResult nextRequest = RequestResult::SENT; // ... and its dialog for requests
    Request lastRequest;
    bool canStart = true;

    bool IsInitialized() const override { return isInitialized; }
    void Initialize() override { isInitialized = canStart; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    void LogIn(Callback<LoginResult> onResult) override {
        isLoggedIn = next == LoginResult::LOGGED_IN;
        onResult(next);
    }
    std::string AccessToken() const override { return Token(name, secret); }
    void LogOut() override { isLoggedIn = false; }
    void SendRequest(const Request& request, Callback<RequestResult> onResult) override {
        log::Info("the social network's dialog: {}: {} ({}), for {} friends", request.title, request.message, request.data, request.to.size());
        lastRequest = request;
        onResult(nextRequest);
    }
    void RequestPermissions(const std::vector<std::string>&) override {}

private:
    const std::string name, secret;
    bool isInitialized = false, isLoggedIn = false;
};

} // namespace pino
