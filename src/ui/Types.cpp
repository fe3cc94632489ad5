#include "ui/Types.h"

#include "runtime/input/SelectableTypes.h"
#include "ui/DialogFitter.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/texts/LocalizedImage.h"
#include "ui/KavrinToggle.h"
#include "ui/OpenLinks.h"
#include "ui/ScreenCaptureView.h"
#include "ui/Spinner.h"
#include "ui/Timers.h"

namespace pino {

void RegisterUiTypes(ComponentTypes& types) {
    RegisterSelectable<KavrinButton>(types, "Button");
    RegisterSelectable<KavrinToggle>(types, "Toggle").Attribute("on", &Toggle::SetOnSilently);
    types.Register<DialogFitter>("Dialog")
        .Attribute("width", &DialogFitter::SetWidth)
        .Attribute("margin", &DialogFitter::SetMargin);
    types.Register<LocalizedImage>("LocalizedImage").Attribute("sprite", &LocalizedImage::SetSprite);
    types.Register<Spinner>("Spinner");
    types.Register<TimerView>("TimerView").Attribute("seconds", &TimerView::totalTime);
    types.Register<CountDownTimerView>("CountDownTimerView");
    types.Register<ImageView>("ImageView");
    types.Register<OpenLinks>("OpenLinks").Attribute("changesColor", &OpenLinks::changesColor);
    types.Register<ScreenCaptureView>("ScreenCaptureView");
}

} // namespace pino
