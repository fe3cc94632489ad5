#pragma once
#include <vector>

#include "net/GameSession.h"
#include "net/GameTransport.h"

namespace pino {

// Joins clients and a game service of the same process by queues, without sockets and threads. What clients
// send waits for Step; what the service sends is heard at the client's next ProcessEvents.
class InProcessTransport : public IGameTransport {
public:
    explicit InProcessTransport(IGameService& aService);
    ~InProcessTransport() override;

    std::unique_ptr<IGameConnection> Connect(const std::string& host, int port) override;
    void Step();

    // Connecting fails while this is false, and to addresses that end like those that exist nowhere: ".invalid".
    bool isReachable = true;

private:
    struct Link;
    class Connection;
    class Session;

    IGameService& service;
    std::vector<std::unique_ptr<Session>> sessions;
};

} // namespace pino
