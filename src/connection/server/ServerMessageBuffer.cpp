/*
 * Sorts messages by their number and gives them out without gaps: after 4, a 6 waits in the map
 * until 5 has come and been taken.
 */
#include "connection/server/ServerMessageBuffer.h"

#include <charconv>

#include "base/Log.h"

namespace pino {

ServerMessage ServerMessage::Read(const ExtensionResponse& response) {
    int number = 0;
    std::from_chars(response.command.data(), response.command.data() + response.command.size(), number);
    // Without a number it gets -1, which Add drops, as the counter is never below that.
    return {ServerCommandTypes(number), response.parameters.GetOr<Int>(params::COUNTER, -1),
            response.parameters};
}

void ServerMessageBuffer::Add(ServerMessage message) {
    const Int number = message.counter;
    // They wait while a table loads its pictures, and behind a number that does not come.
    if (messages.size() >= mostWaiting) throw ProtocolError("too many messages wait");
    // emplace refuses a number that is already waiting, so the first of two equals stays.
    if (number <= counter || !messages.emplace(number, std::move(message)).second)
        log::Warning("dropped a message of the game server with the old number {}", number);
}

std::optional<ServerMessage> ServerMessageBuffer::Take() {
    if (!HasNext()) return {};
    ServerMessage next = std::move(messages.extract(messages.begin()).mapped());
    counter = next.counter;
    return next;
}

} // namespace pino
