#pragma once
#include <fmt/format.h>

#include "net/GameClient.h"
#include "net/GameSession.h"

namespace pino {

// A game service that knows one client and sends back what it gets.
struct EchoService : IGameService {
    GameSession* session = nullptr;
    SocketUser user;

    void OnConnected(GameSession& client) override { session = &client; }
    void OnDisconnected(GameSession&) override { session = nullptr; }
    void OnRequest(GameSession& client, const GameRequest& request) override {
        if (const auto* login = std::get_if<LoginRequest>(&request)) {
            user = {5, login->user};
            client.Send(SocketEvent::LOGIN,
                        {.user = user, .zone = login->zone, .roomCount = 3, .data = login->parameters});
            client.Send(SocketEvent::ROOM_JOIN, {.room = {7, "Lobby", {{"usercount", 1}}}});
        } else if (const auto* message = std::get_if<PublicMessageRequest>(&request)) {
            client.Send(SocketEvent::PUBLIC_MESSAGE, {.user = user, .message = message->message});
        } else {
            const auto& extension = std::get<ExtensionRequest>(request);
            client.Send(ServerCommandTypes(std::stoi(extension.command)), extension.parameters);
        }
    }
};

// Writes down what a client hears.
struct Heard {
    std::vector<std::string> log;

    explicit Heard(GameClient& client) {
        client.onEvent.AddListener(this, &Heard::Event);
        client.onResponse.AddListener(this, &Heard::Response);
    }
    void Event(SocketEvent event, const SocketEventData& data) {
        switch (event) {
            case SocketEvent::CONNECTION:
                log.push_back(fmt::format("CONNECTION {}", int(data.success)));
                break;
            case SocketEvent::CONNECTION_LOST:
                log.push_back("CONNECTION_LOST " + data.reason);
                break;
            case SocketEvent::LOGIN:
                log.push_back(fmt::format("LOGIN {} {}", data.user.name, data.data.Get<Short>("pv")));
                break;
            case SocketEvent::ROOM_JOIN:
                log.push_back("ROOM_JOIN " + data.room.name);
                break;
            case SocketEvent::PUBLIC_MESSAGE:
                log.push_back(fmt::format("PUBLIC_MESSAGE {}: {}", data.user.name, data.message));
                break;
            default:
                log.push_back(fmt::format("event {}", int(event)));
        }
    }
    void Response(const ExtensionResponse& response) {
        std::string line =
            fmt::format("{} c{}", response.command, response.parameters.Get<Int>(params::COUNTER));
        if (const auto* arguments = response.parameters.Find<TypedArray>(params::ARGUMENTS)) {
            for (std::size_t i = 0; i < arguments->Size(); ++i)
                line += fmt::format(" {}", arguments->Get<Short>(i));
        }
        log.push_back(line);
    }
};

} // namespace pino
