#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

// What was played: a player's rounds, those of a table, and their replays. For all scenes.
void MapStatistics(BaseContext& context);
void RegisterStatisticsTypes(ComponentTypes& types);

} // namespace pino
