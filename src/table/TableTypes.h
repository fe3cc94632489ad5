#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// What the templates of the table may use from this folder.
void RegisterTableTypes(ComponentTypes& types);

} // namespace pino
