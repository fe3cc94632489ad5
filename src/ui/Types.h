#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// What templates may use from this folder. <Button> makes a KavrinButton from then on.
void RegisterUiTypes(ComponentTypes& types);

} // namespace pino
