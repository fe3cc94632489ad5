#pragma once
#include <memory>
#include <optional>
#include <string>

namespace pino {

// What became of a connection since it was asked last.
struct ConnectionEvent {
    enum Kind { OPENED, MESSAGE, CLOSED };
    Kind kind;
    std::string message = {}; // the bytes of a MESSAGE
};

// The client's end of one connection. Destroying it closes it; nothing is heard of it any more.
class IGameConnection {
public:
    virtual ~IGameConnection() = default;
    virtual void Send(std::string message) = 0;
    // Cuts the connection as a failing network would. CLOSED follows.
    virtual void Cut() = 0;
    // In the order in which it happened; CLOSED is the last, also for a connection that never opened.
    virtual std::optional<ConnectionEvent> NextEvent() = 0;
    virtual bool HasEvent() const = 0;
};

// Makes connections to game servers: over the network (WebSocketTransport) or inside the process (InProcessTransport).
class IGameTransport {
public:
    virtual ~IGameTransport() = default;
    virtual std::unique_ptr<IGameConnection> Connect(const std::string& host, int port) = 0;
};

} // namespace pino
