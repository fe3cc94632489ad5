/*
 * Confirming hides the popup and starts the screen transition; once the fade-in is complete, the
 * logout is dispatched and the popup destroyed.
 */
#include "profile/LogoutPopup.h"

#include "core/screens/TransitionService.h"
#include "core/views/PopupContainer.h"
#include "events/ProfileEvent.h"

namespace pino {

void ProfilPopupLogoutView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
}

// The screens change behind the black.
void ProfilPopupLogoutMediator::OnOk() {
    // Only hidden for now, because this mediator must still exist when OnCovered is called.
    Object().SetActive(false);
    // Added before the transition starts, and once only, so that later transitions do not log out
    // again.
    transition->onFadeInComplete.AddOnce(this, &ProfilPopupLogoutMediator::OnCovered);
    transition->FadeInOut();
}

void ProfilPopupLogoutMediator::OnCovered() {
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
    Object().Destroy();
}

} // namespace pino
