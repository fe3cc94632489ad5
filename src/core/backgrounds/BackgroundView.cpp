#include "core/backgrounds/BackgroundView.h"

#include "connection/login/LoginEvent.h"
#include "core/context/AppEvent.h"
#include "runtime/SceneObject.h"

namespace pino {

void BackgroundView::Show(Background background) {
    Object().FindDeepChild("Canvas_Background")->SetActive(background != Background::NONE);
    Object().FindDeepChild("Logo")->SetActive(background == Background::LOGO);
}

void BackgroundMediator::UpdateListeners(bool toAdd) {
    using Self = BackgroundMediator;
    const std::pair<EnumValue, void (Self::*)()> reactions[] = {
        {LoginEvent::LOGIN_SUCCESS, &Self::ShowLogo},
        {LoginEvent::LOGIN_POPUP, &Self::OnLoggedOut},
        {AppEvent::RESTARTED, &Self::OnLoggedOut},
        {AppEvent::ENTERED_LOBBY, &Self::ShowPlain},
        {AppEvent::ENTERED_GAME, &Self::ShowNone},
        {AppEvent::GAME_SELECTION, &Self::OnGameSelection},
        {AppEvent::GAME_SELECTED, &Self::OnGameSelected},
    };
    for (const auto& [event, reaction] : reactions) dispatcher->UpdateListener(toAdd, event, this, reaction);
}

void BackgroundMediator::OnGameSelection() {
    isVariantChosen = false;
    ShowPlain();
}

void BackgroundMediator::OnGameSelected() {
    isVariantChosen = true;
    ShowLogo();
}

} // namespace pino
