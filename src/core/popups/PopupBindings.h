#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

class BaseContext;

// The popup model, its events and commands, and the mediators of the client's general popups: for the application's
// context.
void MapPopups(BaseContext& context);
// Their views, for templates.
void RegisterPopupTypes(ComponentTypes& types);

} // namespace pino
