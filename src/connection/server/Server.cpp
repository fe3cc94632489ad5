#include "connection/server/Server.h"

#include "base/Log.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "events/ServerEvent.h"
#include "runtime/World.h"
#include "wiring/Command.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void Server::OnInjected() {
    client = std::make_unique<GameClient>(*transport);
    client->onEvent.AddListener(this, &Server::HearEvent);
    client->onResponse.AddListener(this, &Server::HearResponse);
    world->Routines().Start(Pump(this));
}

// --- Out

void Server::Send(ServerCommandTypes command) {
    if (NeedsMessageCounter(command)) return Send(command, TypedArray());
    Send(ExtensionRequest{std::to_string(int(command)), {}});
}

void Server::Send(ServerCommandTypes command, TypedArray arguments) {
    if (NeedsMessageCounter(command)) arguments.Add(messageCounter++);
    TypedObject parameters;
    parameters.Set(params::ARGUMENTS, std::move(arguments));
    Send(ExtensionRequest{std::to_string(int(command)), std::move(parameters)});
}

void Server::Send(ServerCommandTypes command, Record record) {
    TypedObject parameters;
    if (NeedsMessageCounter(command)) parameters.Set(params::CLIENT_COUNTER, Int(messageCounter++));
    parameters.Set(params::RECORD, std::move(record));
    Send(ExtensionRequest{std::to_string(int(command)), std::move(parameters)});
}

void Server::Send(const GameRequest& request) {
    client->Send(request);
}

void Server::Connect() {
    if (IsConnected()) Disconnect();
    buffer.Reset();
    if (serverConfigs.empty()) {
        log::Error("no game server is known");
        return dispatcher->Dispatch(SocketEvent::CONNECTION, SocketEventData{.success = false});
    }
    const auto& named = serverConfigs.front();
    const auto [host, port] = world->System<AppConfig>().gameServer.value_or(ServerPreset{named.host, named.port});
    client->Connect(host, port);
}

void Server::Disconnect() {
    buffer.Reset();
    client->Disconnect();
    heldCommands->ConnectionLost();
    dispatcher->Dispatch(ServerEvent::DISCONNECT);
}

// --- In

Routine Server::Pump(Ref<Server> self) {
    for (;;) {
        // News from outside wakes the program by itself.
        co_await RealSeconds(0.1, [self] { return !self || self->client->HasEvent() || self->buffer.HasNext(); });
        if (!self) co_return;
        Guarded("the game server's connection", [&] { self->client->ProcessEvents(); });
        if (self->scenes->IsLoading()) continue; // what comes right behind a new room is meant for its scene
        while (self->DeliverNext() && self && self->IsBehind()) {}
    }
}

// Tables show one message after the other. Elsewhere nobody sees that: when many have waited for him, such as letters or
// what others have won while his device slept, what he asks for would wait behind them.
bool Server::IsBehind() const {
    constexpr std::size_t usual = 10;
    const bool isReady = screens->isLobbyReady || scenes->IsLoaded(Scenes::TOURNAMENT_SCENE);
    return buffer.Size() > usual && !IsGameRoom(rooms->currentRoom) && isReady;
}

void Server::HearEvent(SocketEvent event, const SocketEventData& data) {
    const bool isAtTable = IsGameRoom(rooms->currentRoom);
    // The last words may tell why it has ended. Only who comes back to his table is told all anew.
    const bool isOver = event == SocketEvent::CONNECTION_LOST && (!isAtTable || data.reason == "kick");
    // What a table has still to say belongs to it: heard later, it would open the table again, behind the lobby.
    if (isOver || (event == SocketEvent::ROOM_JOIN && isAtTable))
        do Retain(false); // what he came back with holds up the rest
        while (DeliverNext());
    // Whoever waits for a table, and has looked elsewhere for a while, would see its cards behind all that, if at all.
    if (event == SocketEvent::ROOM_JOIN)
        while (IsBehind() && DeliverNext()) {}
    if (event == SocketEvent::CONNECTION_LOST) heldCommands->ConnectionLost();
    if (event == SocketEvent::LOGIN) heldCommands->ConnectionRestored();
    dispatcher->Dispatch(event, data);
}

void Server::HearResponse(const ExtensionResponse& response) {
    buffer.Add(ServerMessage::Read(response));
}

bool Server::DeliverNext() {
    const auto message = buffer.Take();
    if (message) Guarded("a message of the game server", [&] { Deliver(*message); });
    return message.has_value();
}

void Server::Deliver(const ServerMessage& message) {
    const auto* record = message.parameters.Find<Record>(params::RECORD);
    const auto* arguments = message.parameters.Find<TypedArray>(params::ARGUMENTS);
    if (record)
        dispatcher->Dispatch(message.type, *record);
    else if (arguments && message.type != ServerCommandTypes::RELOAD_MY_USER)
        dispatcher->Dispatch(message.type, *arguments);
    else if (message.type == ServerCommandTypes::PING)
        dispatcher->Dispatch(message.type);
    else
        dispatcher->Dispatch(message.type, message.parameters);
}

// --- What the client knows

std::string Server::MyName() const {
    return client->MySelf() ? client->MySelf()->name : "";
}

std::string Server::RoomName() const {
    return client->Room() ? client->Room()->name : "";
}

// Asked for in each frame: what is no number must not be complained of each time.
static int ReadCount(const std::optional<SocketRoom>& room, std::string_view name) {
    const Value* count = room ? room->variables.At(name) : nullptr;
    return count && count->As<Int>() ? *count->As<Int>() : -1;
}

int Server::UserCount() const { return ReadCount(client->Room(), "usercount"); }
int Server::TableCount() const { return ReadCount(client->Room(), "tablecount"); }

} // namespace pino
