#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapTournaments(BaseContext& context); // in every scene
void MapCompetition(BaseContext& context); // in the lobby
void MapWaitingRoom(BaseContext& context); // before and between the matches of a tournament
void RegisterTournamentTypes(ComponentTypes& types);

} // namespace pino
