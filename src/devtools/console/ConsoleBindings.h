#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

// The console and its cheats: F12 opens it, F11 a single line. Bound for developers alone, so that nothing else can reach it.
void MapConsole(BaseContext& context);
void RegisterConsoleTypes(ComponentTypes& types);

} // namespace pino
