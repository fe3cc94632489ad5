#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

// The dialogs of a game, for every context in which one is played.
void MapPhasePopups(BaseContext& context);
void RegisterPhaseTypes(ComponentTypes& types);

} // namespace pino
