#pragma once
#include <memory>
#include <optional>
#include <string>

#include "base/Signal.h"
#include "net/GameTransport.h"
#include "protocol/GameMessages.h"

namespace pino {

// The client's side of the game server: one connection at a time, one user, one room.
//
//     client.Connect(host, port);                                        // CONNECTION tells the result
//     client.Send(LoginRequest{session, "", "pino", parameters});        // LOGIN or LOGIN_ERROR
//     client.Send(ExtensionRequest{"23", {{params::ARGUMENTS, TypedArray{Short(2), Short(11)}}}});
//
// Everything is heard inside ProcessEvents, and the state changes with it. Listeners may call every method,
// but not destroy the client: to connect anew, call Connect again.
class GameClient {
public:
    explicit GameClient(IGameTransport& aTransport) : transport(aTransport) {}

    Signal<SocketEvent, const SocketEventData&> onEvent;
    // A listener that cannot read the response throws a ProtocolError, which ends the connection.
    Signal<const ExtensionResponse&> onResponse;

    // Leaves the connection there is.
    void Connect(const std::string& host, int port);
    // Dropped without notice while not connected.
    void Send(const GameRequest& request);
    // Without an event.
    void Disconnect();
    // Cuts the connection as a failing network would; CONNECTION_LOST follows.
    void KillConnection();
    void ProcessEvents();
    bool HasEvent() const { return connection && connection->HasEvent(); }

    bool IsConnected() const { return isConnected; }
    // What follows stays known until the next Connect. None before LOGIN.
    const std::optional<SocketUser>& MySelf() const { return mySelf; }
    const std::string& Zone() const { return zone; }
    int RoomCount() const { return roomCount; }
    // The room joined last, with its variables.
    const std::optional<SocketRoom>& Room() const { return room; }

private:
    void Hear(const ConnectionEvent& event);
    void Hear(const SocketNotice& notice);
    void Lose(std::string reason);

    IGameTransport& transport;
    std::shared_ptr<IGameConnection> connection;
    bool isConnected = false;

    std::optional<SocketUser> mySelf;
    std::string zone;
    int roomCount = 0;
    std::optional<SocketRoom> room;
};

} // namespace pino
