#pragma once
#include "connection/backend/IBackend.h"
#include "wiring/Command.h"

namespace pino {

class ICustomerMessaging;
class IPriceList;
class KavrinUser;

// Fills in what messages to players leave open: names of ours, and prices.
class MessageWriter : public Injectable, public Tracked {
public:
    void OnInjected() override;
    std::string Write(const std::string& message);

private:
    std::string Replace(const std::string& token);
    std::string WritePrice(const std::string& token, const std::map<std::string, std::string>& parameters);

    Inject<IBackend> backend{this};
    Inject<IPriceList> prices{this};
    std::map<std::string, std::string> texts; // each build has its own
};

// The last step of the start.
class InitCustomerMessagingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ICustomerMessaging> messaging{this};
    Inject<MessageWriter> writer{this};
};

// Players who come back from a table may be written to.
class EnterLobbyTrackingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ICustomerMessaging> messaging{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
