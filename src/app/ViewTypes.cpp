#include "app/ViewTypes.h"

#include "core/popups/PopupTypes.h"
#include "devtools/ProofScreen.h"
#include "ui/Types.h"

namespace pino {

// A feature that has views for templates adds its function here.
void RegisterViewTypes(ComponentTypes& types) {
    RegisterUiTypes(types);
    RegisterPopupTypes(types);
    devtools::RegisterTypes(types);
}

} // namespace pino
