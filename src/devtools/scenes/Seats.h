#pragma once
#include "devtools/scenes/Stage.h"
#include "game/table/GameModel.h"

namespace pino::devtools {

// Players at a table that no server has set up, the user first.
void SeatPlayers(GameModel& table, const std::vector<std::shared_ptr<PlayerInfo>>& players);
// As many, with everything that others may know of somebody.
std::vector<std::shared_ptr<PlayerInfo>> SomePlayers(int count);
// As the game server writes him.
Value WritePlayer(const PlayerInfo& player);

// The table with so many of them, before the first card.
GameModel& Sit(Stage& stage, int players);
// A hand as the server deals it; goes on when all cards lie. Everybody has won five cards already.
Routine Deal(Stage& stage);

} // namespace pino::devtools
