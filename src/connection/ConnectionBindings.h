#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapConnection(BaseContext& context); // the signed-in user, and what a device remembers of him
void MapServer(BaseContext& context);     // game server and backend
void RegisterConnectionTypes(ComponentTypes& types);

} // namespace pino
