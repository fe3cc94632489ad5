#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapRewards(BaseContext& context); // in the lobby
void RegisterRewardTypes(ComponentTypes& types);

} // namespace pino
