#pragma once
#include <vector>

namespace pino {

class GamelistEntry;
class SceneObject;

// Fills the seats of a waiting table, made from Gamelist_Seat and its like. "Taken" shows a player; "Invitation" marks
// the first free seat of a table that the player may join. Without a table there are no seats.
void ShowSeats(const std::vector<SceneObject*>& seats, const GamelistEntry* entry);

} // namespace pino
