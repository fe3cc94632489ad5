#pragma once
#include "game/table/GameModel.h"

namespace pino::devtools {

// Players at a table that no server has set up, the user first.
void SeatPlayers(GameModel& table, const std::vector<std::shared_ptr<PlayerInfo>>& players);
// As many, with everything that others may know of somebody.
std::vector<std::shared_ptr<PlayerInfo>> SomePlayers(int count);
// As the game server writes him.
Value WritePlayer(const PlayerInfo& player);

} // namespace pino::devtools
