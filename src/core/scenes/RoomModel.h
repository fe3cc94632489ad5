#pragma once
#include <string>
#include <string_view>

namespace pino {

// What a room of the game server is for. Its name tells.
enum class RoomType { NONE = -1, LOBBY, SLOTS, TOURNAMENT_LOBBY, TRAINING, GAME };

RoomType ToRoomType(std::string_view roomName);
constexpr bool IsGameRoom(RoomType room) {
    return room == RoomType::TRAINING || room == RoomType::GAME;
}

// At a table or on the way to one: what greets him in the lobby waits.
constexpr bool IsAwayFromLobby(RoomType room) {
    return IsGameRoom(room) || room == RoomType::TOURNAMENT_LOBBY;
}

// Where the game server has put the player. NONE before the first room of a login.
struct RoomModel {
    RoomType currentRoom = RoomType::NONE, previousRoom = RoomType::NONE;
    std::string table = {}; // the room of his last game
    bool isSameTable = true; // as in the game before, whose state still counts when he gets back a seat
    std::string match = {}; // the room of the last match of a tournament: he may be away for a while and come back
    bool isJoining = false; // another room was asked for
    bool hasSeat = false; // at a table that has not begun
    bool isReconnecting = false; // after a lost connection; until the game server has a room for him again
    double reconnectsUntil = 0; // by himself, in frame time
    bool isMissed = false; // he was cut off from a running game
    bool isResultOpen = false; // the game is over, and the player still reads how it ended: that needs no connection
    bool hasLeftTable = false; // for the lobby, also if the connection is lost on the way: what the table still tells asks him nothing
    bool isPutOut = false; // of his game, for he thought too long, and has not said that he stays away

    void Enter(RoomType room, const std::string& name);
    void Reset() { *this = {}; }
};

} // namespace pino
