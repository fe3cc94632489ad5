#pragma once
#include "wiring/Command.h"

namespace pino {

class CookieService;
class IAnalyticsService;
class World;
struct ClientSetup;
struct LoginData;

// --- Whether the client logs in by itself

// After the start, and after every logout: asks newcomers whether they have an account, else goes to the login.
class LoginCheckCommand : public Command {
public:
    void Execute() override;

private:
    Routine OpenLogin(bool toLogIn);

    Inject<ClientSetup> setup{this};
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

// The login's popup, and behind it the stored login when there is one.
class LoginPopupCommand : public Command {
public:
    void Execute() override;

private:
    void LogIn();

    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

// The account in use again, after a restart.
class AutoLoginCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ClientSetup> setup{this};
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
};

// --- How every login begins

class LoginTrackingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
};

class CreateConnectingPopupCommand : public Command {
public:
    void Execute() override;

private:
    static Routine WaitForFrame();
    Inject<World> world{this};
};

// Remembers who logs in, and whether that happens by itself next time. What opens the account is stored only
// once the backend has accepted it.
class StoreLoginDataCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
};

} // namespace pino
