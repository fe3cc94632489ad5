#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class Localisation;
class World;

// Without an account: with the one that this device made earlier, or a new one.
class CheckAnonymousCommand : public Command {
public:
    void Execute() override;

private:
    void Register();
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

// An account that only this device knows. Its password is random and goes to the keyring.
class RegisterAnonymousCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

    Inject<IAnalyticsService> analytics{this};
    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<Localisation> localisation{this};
    std::string password;
};

class AnonymousLoginCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

} // namespace pino
