/*
 * Sorts rooms by their names and keeps what must be remembered when the player moves from one to
 * another.
 */
#include "core/scenes/RoomModel.h"

#include <utility>

namespace pino {

RoomType ToRoomType(std::string_view roomName) {
    const auto contains = [&](std::string_view part) { return roomName.find(part) != std::string_view::npos; };
    if (contains("trng")) return RoomType::TRAINING;
    if (roomName == "lobby") return RoomType::LOBBY;
    if (roomName == "slots") return RoomType::SLOTS;
    if (contains("tnmnt")) return RoomType::TOURNAMENT_LOBBY;
    return RoomType::GAME;
}

void RoomModel::Enter(RoomType room, const std::string& name) {
    previousRoom = std::exchange(currentRoom, room);
    isResultOpen = isReconnecting = false;
    // Has to be compared before table is overwritten below. A lobby leaves table alone, so table
    // A, lobby, table A counts as the same table.
    isSameTable = IsGameRoom(room) && name == table;
    hasLeftTable &= isSameTable; // else he has arrived somewhere
    if (!IsGameRoom(room)) return;
    if (previousRoom == RoomType::TOURNAMENT_LOBBY) match = name;
    table = name;
    isPutOut = false;
}

} // namespace pino
