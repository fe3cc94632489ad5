#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapLogin(BaseContext& context);   // all ways to log in, and from there to the lobby
void MapAccount(BaseContext& context); // what the account asks for wherever the player is
void RegisterLoginTypes(ComponentTypes& types);

} // namespace pino
