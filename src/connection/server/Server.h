/*
 * Sends commands and game requests through a GameClient, and hands what comes back to the
 * dispatcher in the server's order. HearResponse puts responses into the buffer; Pump, a routine
 * begun in OnInjected, takes them out by DeliverNext, one a pass, or several while IsBehind holds.
 * HearEvent may deliver waiting messages first, so that what a table has still to say comes before
 * the event that ends it.
 */
#pragma once
#include "connection/server/IServer.h"
#include "connection/server/ServerMessageBuffer.h"
#include "net/GameClient.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class HeldCommands;
class SceneLoader;
class ScreenModel;
class World;
struct RoomModel;

// The game server over the transport that the application has bound as IGameTransport.
class Server : public IServer, public Injectable {
public:
    void OnInjected() override;

    void Send(ServerCommandTypes command) override;
    void Send(ServerCommandTypes command, TypedArray arguments) override;
    void Send(ServerCommandTypes command, Record record) override;
    void Send(const GameRequest& request) override;
    bool IsConnected() const override { return client && client->IsConnected(); }

    void SetServerConfigs(std::vector<ServerConfig> configs) override { serverConfigs = std::move(configs); }
    void Connect() override;
    void Disconnect() override;
    void KillConnection() override { client->KillConnection(); }

    // While it is set, the buffer offers nothing: messages pile up until this or a reset of the
    // buffer lifts it.
    void Retain(bool isRetained) override { buffer.isRetained = isRetained; }
    bool IsRetained() const override { return buffer.isRetained; }
    void BufferReset() override { buffer.Reset(); }
    void ResetMessageCounter() override { messageCounter = 0; }

    std::string MyName() const override;
    std::string RoomName() const override;
    int UserCount() const override;
    int TableCount() const override;

private:
    static Routine Pump(Ref<Server> self);
    bool DeliverNext();
    bool IsBehind() const;
    void Deliver(const ServerMessage& message);
    void HearEvent(SocketEvent event, const SocketEventData& data);
    void HearResponse(const ExtensionResponse& response);

    Inject<EventDispatcher> dispatcher{this};
    Inject<HeldCommands> heldCommands{this};
    Inject<RoomModel> rooms{this};
    Inject<SceneLoader> scenes{this};
    Inject<ScreenModel> screens{this};
    Inject<IGameTransport> transport{this};
    Inject<World> world{this};

    // Made in OnInjected, since it needs the transport; null before that.
    std::unique_ptr<GameClient> client;
    std::vector<ServerConfig> serverConfigs;
    ServerMessageBuffer buffer;
    // Goes up by one with each command for which NeedsMessageCounter holds; other commands leave
    // no gap.
    Short messageCounter = 0;
};

} // namespace pino
