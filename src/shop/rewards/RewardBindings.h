#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapHeldRewards(BaseContext& context); // for all contexts
void MapRewards(BaseContext& context);     // in the lobby
void RegisterRewardTypes(ComponentTypes& types);

} // namespace pino
