#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class CookieService;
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

class ChangePasswordCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<CookieService> cookies{this};
    std::string hash, salt;
};

class ChangeEmailCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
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
