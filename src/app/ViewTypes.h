#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// All components that templates may name, of every feature.
void RegisterViewTypes(ComponentTypes& types);

} // namespace pino
