#pragma once
#include <string>

namespace pino {

// The state of the connection, for all contexts. The payload stands beside each.
enum class ServerEvent {
    BAD_PING,
    GOOD_PING,
    TIME_OUT,
    CONNECTION_ERROR,
    DISCONNECT,
    CONNECTION_FAILED,
    RECONNECT,
    VERSION_CHECKED,
    ENTER_LOBBY, // EnterLobbyEventData
    SILENCE_REQUEST,
    CONNECTION_QUALITY_CHANGED // ConnectionQualityChangedEventData
};

struct EnterLobbyEventData {
    std::string origin; // who asks, for the log
};

enum class ConnectionQuality { PERFECT, GOOD, BAD, DISCONNECTED };

struct ConnectionQualityChangedEventData {
    ConnectionQuality previousQuality, newQuality;
};

} // namespace pino
