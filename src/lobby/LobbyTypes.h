#pragma once

namespace pino {

class ComponentTypes;

// The views of the lobby, for templates.
void RegisterLobbyTypes(ComponentTypes& types);

} // namespace pino
