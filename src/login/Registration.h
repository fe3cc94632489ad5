#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class Localisation;
class World;
struct ClientSetup;

// --- A new account with a mail address, or one for the anonymous account in use

class RegisterMailRequestCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void AskForSalt();
    void OnSalt(const Json& answer);
    void OfferAtLogin();

    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<World> world{this};
    Inject<CookieService> cookies{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<Localisation> localisation{this};
    std::string hash;
    bool isUnanswered = false;
};

// Logs in with the new account, unless the backend wants to see the address confirmed first.
class RegisterSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    void LogIn();
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
    Inject<World> world{this};
};

class EmailInvalidPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class RegisterPasswordDifferentPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// --- A forgotten password: a new one comes by mail

class ForgotPasswordPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class ForgotPasswordCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    Inject<Localisation> localisation{this};
    Inject<LoginData> loginData{this};
};

class ForgotPasswordSuccessPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
