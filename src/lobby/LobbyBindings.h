#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapLobby(BaseContext& context);
void RegisterLobbyTypes(ComponentTypes& types);

} // namespace pino
