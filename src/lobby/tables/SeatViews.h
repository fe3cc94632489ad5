#pragma once
#include <memory>
#include <vector>

namespace pino {

class GamelistEntry;
class SceneObject;
struct PlayerInfo;

// Fills the seats of a waiting table, made from Gamelist_Seat and its like. "Taken" shows a player; "Invitation" marks
// the first free seat of a table that may be joined. Without a table all seats are free.
void ShowSeats(const std::vector<SceneObject*>& seats, const GamelistEntry* entry);
// His picture, and his name where there is room for it.
void ShowPlayer(SceneObject& seat, const std::shared_ptr<PlayerInfo>& player);

} // namespace pino
