/*
 * Buttons and views of the lobby's frame that lead to web pages or depend on the screen. The links
 * go from a click through a translated text to the WebService. What depends on the screen asks
 * ScreenModel whenever SCREEN_CHANGED comes, and once at the start, since the event tells only
 * later changes.
 */
#include "lobby/frame/DesktopButtons.h"

#include "core/config/AppVersions.h"
#include "core/links/WebService.h"
#include "core/screens/ScreenModel.h"
#include "events/ScreenEvent.h"
#include "runtime/text/Localisation.h"
#include "ui/Appear.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/tooltips/Tooltips.h"

namespace pino {

void PageButton::OnInstantiate() {
    Object().Require<KavrinButton>().onLinkClick.AddListener(this, [this] {
        World& world = GetWorld();
        world.System<WebService>().OpenUrl(world.System<Localisation>().Translate(address));
    });
}

void MainMenuOnlyView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &MainMenuOnlyView::Refresh);
    if (toAdd) Refresh();
}

void MainMenuOnlyView::Refresh() {
    // Only the children are switched: the object that carries this view keeps its own state.
    for (SceneObject* child : Object().Children()) child->SetActive(screens->Screen() == AppScreen::MENU);
}

void VersionButtonView::OnInstantiate() {
    const std::string version = Version::OfThisProgram().ToString();
    auto& button = Object().Require<KavrinButton>();
    button.SetText("V." + version);
    // The version is captured by value, for the local string is gone when the click comes. With
    // version 1.2 the button reads "V.1.2" and the address ends in "1.2".
    button.onLinkClick.AddListener(this, [this, version] {
        World& world = GetWorld();
        world.System<WebService>().OpenUrl(world.System<Localisation>().Translate("game/links/changelog") + version);
    });
}

void SlideStatsView::OnInstantiate() {
    auto& trigger = RequireChild(Object(), "Button_Slide_Stats").Require<TooltipTriggerView>();
    trigger.onEnter.AddListener(this, [this] { Slide(true); });
    trigger.onExit.AddListener(this, [this] { Slide(false); });
}

void SlideStatsView::Slide(bool isIn) {
    SceneObject& stats = RequireChild(Object(), "Lobby_Stats");
    stats.SetActive(isIn);
    if (isIn) Appear(stats);
}

void SlideStatsMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &SlideStatsMediator::OnScreenChanged);
}

void SlideStatsMediator::OnScreenChanged() { Object().SetActive(screens->Screen() == AppScreen::SHOP); }

} // namespace pino
