#pragma once
#include <map>
#include <optional>

#include "protocol/GameMessages.h"

namespace pino {

// One answer or message of the game server, read but not yet told.
struct ServerMessage {
    ServerCommandTypes type{};
    Int counter = -1;
    TypedObject parameters;

    static ServerMessage Read(const ExtensionResponse& response);
};

// Puts messages in the order in which the server counted them.
class ServerMessageBuffer {
public:
    static constexpr std::size_t mostWaiting = 4096;
    bool isRetained = false;

    // What carries no new number is dropped and logged: it must not hold back the others. Throws when too many wait.
    void Add(ServerMessage message);
    // The next in order, when it is there.
    std::optional<ServerMessage> Take();
    bool HasNext() const { return !isRetained && !messages.empty() && messages.begin()->first == counter + 1; }
    void Reset() { *this = {}; }
    std::size_t Size() const { return messages.size(); }

private:
    Int counter = -1; // of the message taken last
    std::map<Int, ServerMessage> messages;
};

} // namespace pino
