#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapTournaments(BaseContext& context); // in every scene
void MapCompetition(BaseContext& context); // in the lobby
void RegisterTournamentTypes(ComponentTypes& types);

} // namespace pino
