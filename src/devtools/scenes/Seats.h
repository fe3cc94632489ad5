#pragma once
#include <array>
#include <span>

#include "devtools/scenes/Stage.h"
#include "game/table/GameModel.h"

namespace pino::devtools {

// Players at a table that no server has set up, the user first.
void SeatPlayers(GameModel& table, const std::vector<std::shared_ptr<PlayerInfo>>& players);
// One for each name, with everything that others may know of somebody.
std::vector<std::shared_ptr<PlayerInfo>> SomePlayers(std::span<const char* const> names);
inline constexpr std::array testNames{"aMan", "bMan", "cMan", "dMan"};
inline constexpr std::array longNames{"Sanfte Nachtigall", "Wilhelmina Morgenstern", "Jo", "Vergnügtes Murmeltier"};
// As the game server writes him.
Value WritePlayer(const PlayerInfo& player);

// The table with so many of them, before the first card.
GameModel& Sit(Stage& stage, int players, const std::array<const char*, 4>& names = testNames);
// A hand as the server deals it; goes on when all cards lie. Everybody has won five cards already.
Routine Deal(Stage& stage);

} // namespace pino::devtools
