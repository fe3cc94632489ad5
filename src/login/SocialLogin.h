#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "integrations/social/IFacebookService.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class IServer;
class Localisation;
class World;
struct ClientSetup;
struct LoginData;

// Logs in with the account of a social network, or gives that to the anonymous account in use.
class FacebookLoginCommand : public BackendRequestCommand {
public:
    static constexpr double patience = 10; // for the network to start
    void Execute() override;

private:
    Routine WaitForNetwork();
    void OnResult(IFacebookService::LoginResult result);
    void AskService();
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void Cancel();
    void TellClaimed();
    void LogInAgain();

    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<IFacebookService> facebook{this}; // or none
    Inject<IServer> server{this};
    Inject<Localisation> localisation{this};
    Inject<World> world{this};
};

// For AppEvent::RESTARTED_AUTO_LOGIN_FB: out of the lobby, and in again with the network's account.
class AutoLoginCommandFacebook : public Command {
public:
    void Execute() override { RetainFor(Restart()); }

private:
    Routine Restart();
    Inject<IServer> server{this};
    Inject<LoginData> loginData{this};
};

// The page around the client has logged its player in already: its session is this client's.
class FacebookCanvasLoginCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ClientSetup> setup{this};
    Inject<LoginData> loginData{this};
};

class ClaimAnonymousFacebookCommand : public Command {
public:
    void Execute() override;
};

} // namespace pino
