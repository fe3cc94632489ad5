#include "ui/Types.h"

#include "runtime/input/SelectableTypes.h"
#include "ui/DialogFitter.h"
#include "ui/KavrinButton.h"
#include "ui/texts/LocalizedImage.h"

namespace pino {

void RegisterUiTypes(ComponentTypes& types) {
    RegisterSelectable<KavrinButton>(types, "Button");
    types.Register<DialogFitter>("Dialog")
        .Attribute("width", &DialogFitter::SetWidth)
        .Attribute("margin", &DialogFitter::SetMargin);
    types.Register<LocalizedImage>("LocalizedImage").Attribute("sprite", &LocalizedImage::SetSprite);
}

} // namespace pino
