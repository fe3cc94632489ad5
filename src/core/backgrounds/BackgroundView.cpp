/*
 * Chooses what lies behind the screens as events arrive, and fades in the cloth at the table.
 * BackgroundMediator turns login and app events into one of three backgrounds, and lets the
 * drawing rest while the app is in the background. Its flag isVariantChosen decides what a logout
 * shows. GameBackgroundMediator passes the loaded cloth straight to its view, which keeps the old
 * one visible until the fade ends.
 */
#include "core/backgrounds/BackgroundView.h"

#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Fitters.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"

namespace pino {

void BackgroundView::Show(Background background) {
    // The logo is switched apart from the canvas: PLAIN keeps the canvas without it, and NONE
    // turns both off.
    Object().FindDeepChild("Canvas_Background")->SetActive(background != Background::NONE);
    Object().FindDeepChild("Logo")->SetActive(background == Background::LOGO);
}

void SuitsPattern::OnInstantiate() {
    GetWorld().System<Screen>().onOrientationChanged.AddListener(this, &SuitsPattern::OnOrientationChanged);
    // Sets the scale for the orientation at the start, which would otherwise wait for the first
    // change.
    OnOrientationChanged();
}

// Held upright, a phone shows few units side by side: the pattern would look lost.
void SuitsPattern::OnOrientationChanged() {
    const auto& screen = GetWorld().System<Screen>();
    const float scale = screen.IsMobile() && screen.IsPortrait() ? 2 : 1;
    Object().SetScale({scale, scale, scale});
}

void BackgroundMediator::UpdateListeners(bool toAdd) {
    using Self = BackgroundMediator;
    // One table serves both adding and removing, so what is added with toAdd true is exactly what
    // is removed with false.
    const std::pair<EnumValue, void (Self::*)()> reactions[] = {
        {LoginEvent::LOGIN_SUCCESS, &Self::ShowLogo},
        {LoginEvent::LOGIN_POPUP, &Self::OnLoggedOut},
        {AppEvent::RESTARTED, &Self::OnLoggedOut},
        {AppEvent::ENTERED_LOBBY, &Self::ShowPlain},
        {AppEvent::ENTERED_TOURNAMENT, &Self::ShowPlain},
        {AppEvent::ENTERED_GAME, &Self::ShowNone},
        {AppEvent::GAME_SELECTION, &Self::OnGameSelection},
        {AppEvent::GAME_SELECTED, &Self::OnGameSelected},
        {AppEvent::APP_BACKGROUND, &Self::StopDrawing},
        {AppEvent::APP_FOREGROUND, &Self::GoOnDrawing},
    };
    for (const auto& [event, reaction] : reactions) dispatcher->UpdateListener(toAdd, event, this, reaction);
}

void BackgroundMediator::StopDrawing() { view->GetWorld().System<Drawing>().SetResting(true); }
void BackgroundMediator::GoOnDrawing() { view->GetWorld().System<Drawing>().SetResting(false); }

void BackgroundMediator::OnGameSelection() {
    // From here until OnGameSelected, a logout or restart shows the plain background instead of
    // the logo.
    isVariantChosen = false;
    ShowPlain();
}

void BackgroundMediator::OnGameSelected() {
    isVariantChosen = true;
    ShowLogo();
}

// --- At the table

static void ShowCloth(SceneObject& object, const SpritePtr& cloth) {
    object.Require<Image>().SetSprite(cloth);
    // The ratio is width by height: a cloth of 1600 by 900 gives about 1.78. Without a cloth there
    // is no size to read, and the object is only hidden.
    if (cloth) object.Require<AspectRatioFitter>().SetRatio(cloth->size.x / cloth->size.y);
    object.SetActive(bool(cloth));
}

// It may come in the middle of the deal.
void GameBackgroundView::SetBackground(const SpritePtr& cloth) {
    SceneObject& former = RequireChild(Object(), "Former_Cloth");
    SceneObject& object = RequireChild(Object(), "Background_Image_Universal");
    auto& image = object.Require<Image>();
    // Must come before the new cloth is set, since it reads the sprite shown until now. The former
    // object then shows that one while the new cloth rises from alpha 0.
    ShowCloth(former, image.GetSprite());
    ShowCloth(object, cloth);
    image.SetAlpha(0);
    // A cloth that arrives during an earlier fade replaces it. The earlier fade's last step would
    // hide the former cloth too soon.
    fade.Cancel();
    fade = Tweens(object).Fade(1, 0.4);
    fade.Then(this, [&former] { ShowCloth(former, nullptr); });
}

void GameBackgroundMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, LevelEvent::TABLE_LOADED, view, &GameBackgroundView::SetBackground);
}

} // namespace pino
