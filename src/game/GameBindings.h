#pragma once

namespace pino {

class BaseContext;

// The models of the table, for all contexts, and those of a round, for this one. ITableSurroundings is bound
// by whoever knows user, connection and settings; RecentPlayersModel by the application's context, for it
// outlives the table.
void MapTableModels(BaseContext& context);
// What the table's commands answer to: the game server, the player and the models.
void MapTableCommands(BaseContext& context);

} // namespace pino
