#include "lobby/frame/DesktopButtons.h"

#include "core/config/AppVersions.h"
#include "core/links/WebService.h"
#include "events/AppEvent.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void FullscreenButtonView::OnInstantiate() {
    Object().Require<KavrinButton>().onLinkClick.AddListener(this, &FullscreenButtonView::OnClicked);
}

// It can be switched at the table and by the system, too.
void FullscreenButtonView::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &FullscreenButtonView::ShowState);
    ShowState();
}

void FullscreenButtonView::OnHidden() {
    GetWorld().System<Screen>().onResize.RemoveListener(this, &FullscreenButtonView::ShowState);
}

void FullscreenButtonView::OnClicked() {
    auto& screen = GetWorld().System<Screen>();
    screen.SetFullScreen(!screen.IsFullScreen());
    ShowState();
    dispatcher->Dispatch(AppEvent::FULL_SCREEN);
}

void FullscreenButtonView::ShowState() {
    const bool isOn = GetWorld().System<Screen>().IsFullScreen();
    RequireChild(Object(), "Image_Icon").SetActive(!isOn);
    RequireChild(Object(), "Image_Icon_On").SetActive(isOn);
}

void VersionButtonView::OnInstantiate() {
    const std::string version = Version::OfThisProgram().ToString();
    auto& button = Object().Require<KavrinButton>();
    button.SetText("V." + version);
    button.onLinkClick.AddListener(this, [this, version] {
        World& world = GetWorld();
        world.System<WebService>().OpenUrl(world.System<Localisation>().Translate("game/links/changelog") + version);
    });
}

} // namespace pino
