#pragma once
#include <memory>
#include <optional>
#include <string>

#include "net/GameSession.h"
#include "net/Http.h"

namespace pino {

// Puts a game service and a web service on real sockets:
//
//     SocketServer server;
//     server.ListenGame("127.0.0.1", 9933, game);
//     server.ListenHttp("127.0.0.1", 8080, backend);
//     while (isRunning) server.Run(0.05);
//
// Everything happens inside Run, on the caller's thread. Clients on other machines need encryption.
class SocketServer {
public:
    struct Encryption {
        std::string certificateChain, privateKey; // PEM files
    };

    explicit SocketServer(const std::optional<Encryption>& encryption = {});
    ~SocketServer();

    // Port 0 takes any free one. Returns the port; throws when it is taken.
    int ListenGame(const std::string& address, int port, IGameService& service);
    // Tells how much of a body is read for a request of which only the address is known; without it 256 kB.
    using LargestBody = std::function<std::size_t(const HttpRequest&)>;
    int ListenHttp(const std::string& address, int port, HttpHandler handler, LargestBody largestBody = {});
    // On this machine, and not for the web pages that are open on it: those reach it, too.
    int ListenPrivately(int port, HttpHandler handler);
    // Hands connections on to another port of this machine, as a far network does: what either side says arrives up to so many
    // seconds later. Only without encryption; what is handed on may be encrypted.
    int HandOn(const std::string& address, int port, int target, double seconds);
    // Serves for this long. 0 serves only what is waiting.
    void Run(double seconds);

private:
    struct Implementation;
    std::unique_ptr<Implementation> implementation;
};

} // namespace pino
