/*
 * The server's side of a client connection: encodes notices and numbered responses and decodes
 * requests. The overloads for arguments and records wrap their data and pass through the one for a
 * TypedObject, so a single place counts.
 */
#include "net/GameSession.h"

#include "base/Log.h"

namespace pino {

void GameSession::Send(SocketEvent event, const SocketEventData& data) {
    SendBytes(Encode(GameNotice(SocketNotice{event, data})));
}

void GameSession::Send(ServerCommandTypes command, TypedObject parameters) {
    // Clients are deaf behind a missing number, so what cannot be written takes none.
    parameters.Set(params::COUNTER, counter);
    std::string message = Encode(GameNotice(ExtensionResponse{std::to_string(int(command)), std::move(parameters)}));
    // Counted only after Encode has succeeded: the first response carries 0, and if the next
    // cannot be encoded, 1 remains free.
    ++counter;
    SendBytes(std::move(message));
}

void GameSession::Send(ServerCommandTypes command, TypedArray arguments) {
    Send(command, std::move(TypedObject().Set(params::ARGUMENTS, std::move(arguments))));
}

void GameSession::Send(ServerCommandTypes command, Record record) {
    Send(command, std::move(TypedObject().Set(params::RECORD, std::move(record))));
}

void GameSession::Close(const std::string& reason) {
    // Sent before closing, as the reason could not reach the client afterwards.
    Send(SocketEvent::CONNECTION_LOST, {.reason = reason});
    CloseConnection();
}

bool HandOn(IGameService& service, GameSession& session, std::string_view message) {
    GameRequest request;
    try {
        request = DecodeRequest(message);
    } catch (const ProtocolError& error) {
        log::Warning("Game service: {}; client disconnected", error.what());
        return false;
    }
    // A failure in the service does not count as a bad message: the result is still true and the
    // client stays.
    Guarded("game request", [&] { service.OnRequest(session, request); });
    return true;
}

} // namespace pino
