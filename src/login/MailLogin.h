#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class AppConfig;
class CookieService;
class IServer;
struct ClientSetup;
struct LoginEventData;

// As this device remembers it.
LoginEventData StoredMailLogin(const CookieService& cookies);

// Asks for what is mixed into the password of this address before it is hashed.
class SaltRequestCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;

    Inject<ClientSetup> setup{this};
    Inject<CookieService> cookies{this};
    Inject<IServer> server{this};
};

class MailLoginCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    // Instead of the stored one, when the answer to its change has got lost; else empty.
    std::string NewAddress() const;

    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<CookieService> cookies{this};
    Inject<IServer> server{this};
};

} // namespace pino
