/*
 * Turns what a connection reports into signals for the game and keeps the state learned from it.
 * ProcessEvents fetches the events one by one; messages are decoded and go out through onResponse
 * or, as notices, through onEvent. Notices change the user, zone and room before they are
 * dispatched, so listeners see the new state. Failures end in Lose.
 */
#include "net/GameClient.h"

#include "base/Log.h"

namespace pino {

void GameClient::Connect(const std::string& host, int port) {
    Disconnect();
    mySelf = {};
    zone = {};
    roomCount = 0;
    room = {};
    // Not connected yet: Send drops requests until OPENED has been heard.
    connection = transport.Connect(host, port);
}

void GameClient::Send(const GameRequest& request) {
    if (isConnected) connection->Send(Encode(request));
}

void GameClient::Disconnect() {
    connection = nullptr;
    isConnected = false;
}

void GameClient::KillConnection() {
    // The connection is kept, so that ProcessEvents can still hear its CLOSED.
    if (connection) connection->Cut();
}

void GameClient::ProcessEvents() {
    // A listener may connect anew; what the old connection still has to say then counts no more.
    const auto current = connection;
    // The copied pointer keeps the old connection alive until the loop ends, even if a listener
    // has replaced it.
    while (current && current == connection) {
        const auto event = current->NextEvent();
        if (!event) return;
        Hear(*event);
    }
}

void GameClient::Hear(const ConnectionEvent& event) {
    switch (event.kind) {
        case ConnectionEvent::OPENED:
            isConnected = true;
            onEvent.Dispatch(SocketEvent::CONNECTION, {.success = true});
            break;
        case ConnectionEvent::CLOSED:
            Lose("");
            break;
        case ConnectionEvent::MESSAGE: {
            GameNotice notice;
            try {
                notice = DecodeNotice(event.message);
                // Inside the try, so that a ProtocolError from a listener is caught as well.
                if (const auto* response = std::get_if<ExtensionResponse>(&notice)) return onResponse.Dispatch(*response);
            } catch (const ProtocolError& error) {
                // One message less would leave a gap in the server's counter for good.
                log::Error("Game server: {}; connection closed", error.what());
                return Lose("protocol");
            }
            Hear(std::get<SocketNotice>(notice));
        }
    }
}

void GameClient::Hear(const SocketNotice& notice) {
    const SocketEventData& data = notice.data;
    switch (notice.event) {
        case SocketEvent::CONNECTION_LOST:
            return Lose(data.reason);
        case SocketEvent::LOGIN:
            mySelf = data.user;
            zone = data.zone;
            roomCount = data.roomCount;
            break;
        case SocketEvent::ROOM_JOIN:
            room = data.room;
            break;
        case SocketEvent::ROOM_VARIABLES_UPDATE:
            // Variables of another room, or before any was joined, leave ours alone, but the event
            // is still dispatched. Otherwise only the variables named in the notice change.
            if (room != data.room) break;
            for (const auto& [name, value] : data.room.variables) room->variables.Set(name, value);
            break;
        default:
            break;
    }
    onEvent.Dispatch(notice.event, data);
}

void GameClient::Lose(std::string reason) {
    // Read first, because Disconnect clears it. It tells a lost connection from one that never
    // opened. Disconnecting comes before the event, so a listener can call Connect at once without
    // its new connection being dropped here.
    const bool wasConnected = isConnected;
    Disconnect();
    if (wasConnected)
        onEvent.Dispatch(SocketEvent::CONNECTION_LOST, {.reason = std::move(reason)});
    else
        onEvent.Dispatch(SocketEvent::CONNECTION, {.success = false});
}

} // namespace pino
