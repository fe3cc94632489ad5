#pragma once
#include <functional>
#include <memory>
#include <string>

#include "net/GameTransport.h"

namespace pino {

// Connections to game servers over the network, all by one thread. Every connection that leaves this machine
// is encrypted, and the server must prove that it is the host that was asked for. Connections still open when
// the transport is destroyed are cut.
class WebSocketTransport : public IGameTransport {
public:
    struct Options {
        // Trusted besides the system's own: a file of certificates, for a server on the own network.
        std::string trustedCertificates = {};
        // Also within this machine.
        bool alwaysEncrypt = false;
        // Called by any thread when a connection has something to tell, for whoever sleeps until then.
        std::function<void()> onNews = [] {};
    };

    WebSocketTransport() : WebSocketTransport(Options()) {}
    explicit WebSocketTransport(const Options& options);
    ~WebSocketTransport() override;
    std::unique_ptr<IGameConnection> Connect(const std::string& host, int port) override;

private:
    struct Network;
    class Connection;
    std::shared_ptr<Network> network;
};

} // namespace pino
