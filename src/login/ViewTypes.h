#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// The views of this folder, for templates.
void RegisterConnectionTypes(ComponentTypes& types);

} // namespace pino
