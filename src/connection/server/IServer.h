#pragma once
#include <string>
#include <vector>

#include "base/Ref.h"
#include "protocol/GameMessages.h"
#include "protocol/Records.h"

namespace pino {

// Where a game server is.
struct ServerConfig {
    std::string host;
    int port = 0;
    std::string zone = "pino";
};

// The one connection to the game server. What it says comes as events, to all contexts:
//
//     ServerCommandTypes   the server's answer or message: TypedArray, or Record, or TypedObject when it had
//                          neither; none for PING. RELOAD_MY_USER is always a TypedObject. In the order in
//                          which the server counted them, one each tenth of a second.
//     SocketEvent          connection, login and rooms: SocketEventData
class IServer : public Tracked {
public:
    virtual ~IServer() = default;

    // What is sent while not connected is dropped.
    virtual void Send(ServerCommandTypes command) = 0;
    virtual void Send(ServerCommandTypes command, TypedArray arguments) = 0;
    virtual void Send(ServerCommandTypes command, Record record) = 0;
    virtual void Send(const GameRequest& request) = 0;
    virtual bool IsConnected() const = 0;

    // From the welcome answer; Connect takes the first one. SocketEvent::CONNECTION tells how it went.
    virtual void SetServerConfigs(std::vector<ServerConfig> configs) = 0;
    virtual void Connect() = 0;
    // Tells ServerEvent::DISCONNECT.
    virtual void Disconnect() = 0;
    // Cuts the connection as a failing network would.
    virtual void KillConnection() = 0;

    // While true, answers and messages wait; socket events go on.
    virtual void Retain(bool isRetained) = 0;
    virtual bool IsRetained() const = 0;
    // Forgets what waits; the server counts anew.
    virtual void BufferReset() = 0;
    // Counted requests start again from 0: at every table.
    virtual void ResetMessageCounter() = 0;

    virtual std::string MyName() const = 0; // on the game server; empty before the login
    virtual std::string RoomName() const = 0;
    // How busy the house is, as the lobby's room tells; -1 when it does not.
    virtual int UserCount() const = 0;
    virtual int TableCount() const = 0;

    int reconnects = 0; // at tables, since the player heard of the last loss
    double lostAt = 0;  // the last time, in real time
};

} // namespace pino
