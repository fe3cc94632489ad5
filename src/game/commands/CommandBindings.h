#pragma once

namespace pino {

class BaseContext;

// What the table's commands answer to: the game server, the player and the models.
void MapTableCommands(BaseContext& context);

} // namespace pino
