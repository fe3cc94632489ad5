#include "core/scenes/RoomModel.h"

namespace pino {

RoomType ToRoomType(std::string_view roomName) {
    const auto contains = [&](std::string_view part) { return roomName.find(part) != std::string_view::npos; };
    if (contains("trng")) return RoomType::TRAINING;
    if (roomName == "lobby") return RoomType::LOBBY;
    if (roomName == "slots") return RoomType::SLOTS;
    if (contains("tnmnt")) return RoomType::TOURNAMENT_LOBBY;
    return RoomType::GAME;
}

} // namespace pino
