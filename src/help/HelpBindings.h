/*
 * Declares the calls that bind the manual and register its components.
 */
#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapHelp(BaseContext& context);
void RegisterHelpTypes(ComponentTypes& types);

} // namespace pino
