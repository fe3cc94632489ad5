#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapClans(BaseContext& context);      // what must work in every scene
void MapLobbyClans(BaseContext& context); // the clan area
void RegisterClanTypes(ComponentTypes& types);

} // namespace pino
