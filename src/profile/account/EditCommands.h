#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class CookieService;
struct ClientSetup;
class KavrinUser;
class Localisation;

// Shown at once, and taken back when the service refuses it.
class ChangeNameCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<KavrinUser> user{this};
};

// Changes what the player logs in with. When no answer comes, the salt of the account tells whether the new counts.
class CredentialsCommand : public BackendRequestCommand {
protected:
    // Has worked when the service knows `newSalt` for `newMail`.
    void Change(const BackendRequest& request, std::string newMail, std::string newSalt);
    virtual void OnRefused(int errorCode) = 0;

private:
    void OnError(int errorCode) override;
    void OnSalt(const Json& answer);
    Inject<ClientSetup> setup{this};
    Inject<World> world{this};
    std::string mail, salt;
    bool isChecked = false;
};

class ChangePasswordCommand : public CredentialsCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnRefused(int errorCode) override;
    Inject<CookieService> cookies{this};
    std::string hash, salt;
};

class ChangeEmailCommand : public CredentialsCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnRefused(int errorCode) override;
    Inject<CookieService> cookies{this};
    Inject<Localisation> localisation{this};
    std::string hash;
};

// Tells how a change of the account has ended. Each event has its words.
class AccountNoticeCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
