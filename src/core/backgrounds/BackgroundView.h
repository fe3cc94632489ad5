#pragma once
#include "runtime/draw/SpritePtr.h"
#include "runtime/motion/Tweens.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

// Lies behind all screens: with the game's logo around the login, plain in the lobby, and gone at the table, which
// has a background of its own.
class BackgroundView : public BaseView {
public:
    enum class Background { LOGO, PLAIN, NONE };
    void Show(Background background);
};

// The pattern of suits on the cloth.
class SuitsPattern : public Component {
public:
    void OnInstantiate() override;

private:
    void OnOrientationChanged();
};

class BackgroundMediator : public BaseMediator<BackgroundView> {
public:
    void OnRegister() override { ShowLogo(); }
    void UpdateListeners(bool toAdd) override;

private:
    void ShowLogo() { view->Show(BackgroundView::Background::LOGO); }
    void ShowPlain() { view->Show(BackgroundView::Background::PLAIN); }
    void ShowNone() { view->Show(BackgroundView::Background::NONE); }
    void StopDrawing();
    void GoOnDrawing();
    void OnLoggedOut() { isVariantChosen ? ShowLogo() : ShowPlain(); }
    void OnGameSelection();
    void OnGameSelected();

    bool isVariantChosen = true; // false while the choice of the game's variant is open
};

// The table's own background: the cloth that its host has chosen, once that is loaded. Until then it shows what the
// template has.
class GameBackgroundView : public BaseView {
public:
    void SetBackground(const SpritePtr& cloth);

private:
    Tween fade;
};

class GameBackgroundMediator : public BaseMediator<GameBackgroundView> {
public:
    void UpdateListeners(bool toAdd) override;
};

} // namespace pino
