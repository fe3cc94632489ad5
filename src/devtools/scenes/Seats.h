#pragma once
#include <array>
#include <span>

#include "devtools/scenes/Stage.h"
#include "game/table/GameModel.h"

namespace pino::devtools {

using Players = std::vector<std::shared_ptr<PlayerInfo>>;
// "aMan", "bMan", and so on.
Players TestPlayers(int count);
// With long names, and everything else that others may know of somebody.
Players SomePlayers(int count);
// As the game server writes him.
Value WritePlayer(const PlayerInfo& player);

// A table with them that no server has set up, before the first card. The user becomes one of them.
GameModel& Sit(Stage& stage, const Players& players, std::size_t user = 0);
// The server's message: these are the user's cards.
void StartRound(Stage& stage, const std::vector<CardFace>& cards);
// A hand as the server deals it; goes on when all cards lie, unless patience is short. Everybody has won five cards already.
Routine Deal(Stage& stage, double patience = 4);
CardFace SomeFace(Random& random);

} // namespace pino::devtools
