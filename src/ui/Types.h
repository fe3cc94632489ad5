#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// What templates may use from this folder. <Button>, <Toggle> and <InputField> make the client's own from then on.
void RegisterUiTypes(ComponentTypes& types);

} // namespace pino
