#include "ui/FullscreenButton.h"

#include "core/popups/TimeShown.h"
#include "events/AppEvent.h"
#include "runtime/layout/Screen.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void FullscreenButton::OnInstantiate() { Object().Require<KavrinButton>().onLinkClick.AddListener(this, &FullscreenButton::Switch); }

// It can be switched elsewhere and by the system, too.
void FullscreenButton::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &FullscreenButton::ShowState);
    ShowState();
}

void FullscreenButton::OnHidden() { GetWorld().System<Screen>().onResize.RemoveListener(this, &FullscreenButton::ShowState); }

void FullscreenButton::Switch() {
    TimeShown::Of(Object()).Restart(); // a second press does not switch back, though the button has moved below the pointer
    auto& screen = GetWorld().System<Screen>();
    screen.SetFullScreen(!screen.IsFullScreen());
    ShowState();
    dispatcher->Dispatch(AppEvent::FULL_SCREEN);
}

void FullscreenButton::ShowState() {
    const bool isOn = GetWorld().System<Screen>().IsFullScreen();
    RequireChild(Object(), "Image_Icon").SetActive(!isOn);
    RequireChild(Object(), "Image_Icon_On").SetActive(isOn);
}

} // namespace pino
