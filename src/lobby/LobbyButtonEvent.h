#pragma once

namespace pino {

// Buttons of the lobby, for all contexts.
enum class LobbyButtonEvent {
    TABLE_LEAVE = 13,
};

} // namespace pino
