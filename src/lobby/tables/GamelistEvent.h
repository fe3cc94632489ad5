#pragma once
#include <memory>

namespace pino {

struct PlayerInfo;

// Changes of the table list. The payload stands beside each.
enum class GamelistEvent {
    NEW_LIST,
    LIST_CHANGED,
    ENTRY_ADDED,
    ENTRY_REMOVED,
    ENTRY_CHANGED,
    MY_ENTRY_CHANGED,         // GamelistEntryPtr, which may be none
    VISIBILITY_CHANGED,       // VisibleRows
    PRIVATE_REQUEST,          // PrivateGameRequest
    PRIVATE_REQUEST_RESPONSE, // PrivateGameResponse
    SEAT_WANTED               // at a table of others or of his own
};

// What the player does with a row.
enum class GamelistEntryViewEvent {
    JOIN_REQUEST, // GamelistEntryPtr
    ON_PREREQUESITES_CLICKED = 5
};

// Somebody asks the host of a private table for a seat. Without a player he has changed his mind.
struct PrivateGameRequest {
    int playerId = 0;
    std::shared_ptr<PlayerInfo> playerInfo;
    friend bool operator==(const PrivateGameRequest&, const PrivateGameRequest&) = default;
};
struct PrivateGameResponse {
    int playerId = 0;
    bool isAccepted = false;
};

// The first and the last row on the screen; -1 while unknown.
struct VisibleRows {
    int first = -1, last = -1;
    friend bool operator==(const VisibleRows&, const VisibleRows&) = default;
};

} // namespace pino
