#pragma once
#include <string>

#include "protocol/GameMessages.h"

namespace pino {

// One connected client, as the game service sees it. Lives until the service's OnDisconnected has returned.
class GameSession {
public:
    virtual ~GameSession() = default;
    GameSession() = default;
    GameSession(const GameSession&) = delete;
    GameSession& operator=(const GameSession&) = delete;

    void Send(SocketEvent event, const SocketEventData& data);
    // Numbers the response: clients take responses only in counter order.
    void Send(ServerCommandTypes command, TypedObject parameters = {});
    void Send(ServerCommandTypes command, TypedArray arguments);
    void Send(ServerCommandTypes command, Record record);
    // The client hears the reason ("kick" keeps it from coming back); OnDisconnected follows later.
    void Close(const std::string& reason);

protected:
    virtual void SendBytes(std::string message) = 0;
    // Once what was sent before is on its way.
    virtual void CloseConnection() = 0;

private:
    Int counter = 0;
};

// The logic of a game server. It knows no sockets: InProcessTransport or a SocketServer calls it, from one
// thread and never from inside its own calls. An exception ends that one request and is logged.
class IGameService {
public:
    virtual ~IGameService() = default;
    virtual void OnConnected(GameSession& session) = 0;
    virtual void OnRequest(GameSession& session, const GameRequest& request) = 0;
    virtual void OnDisconnected(GameSession& session) = 0;
};

// Decodes and hands on what a client sent; false when it is no request, which ends the connection.
bool HandOn(IGameService& service, GameSession& session, std::string_view message);

} // namespace pino
