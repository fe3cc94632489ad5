#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapLobby(BaseContext& context);
void MapLobbyNews(BaseContext& context); // that come before the lobby is there
void RegisterLobbyTypes(ComponentTypes& types);

} // namespace pino
