#pragma once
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

class BackgroundMediator : public BaseMediator<BackgroundView> {
public:
    void OnRegister() override { ShowLogo(); }
    void UpdateListeners(bool toAdd) override;

private:
    void ShowLogo() { view->Show(BackgroundView::Background::LOGO); }
    void ShowPlain() { view->Show(BackgroundView::Background::PLAIN); }
    void ShowNone() { view->Show(BackgroundView::Background::NONE); }
    void OnLoggedOut() { isVariantChosen ? ShowLogo() : ShowPlain(); }
    void OnGameSelection();
    void OnGameSelected();

    bool isVariantChosen = true; // false while the choice of the game's variant is open
};

} // namespace pino
