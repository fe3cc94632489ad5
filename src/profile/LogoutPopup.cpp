#include "profile/LogoutPopup.h"

#include "core/screens/TransitionService.h"
#include "core/views/PopupContainer.h"
#include "events/ProfileEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

void ProfilPopupLogoutView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
}

// The screens change behind the black.
void ProfilPopupLogoutMediator::OnOk() {
    transition->onFadeInComplete.AddOnce(this, &ProfilPopupLogoutMediator::OnCovered);
    transition->FadeInOut();
    Object().SetActive(false);
}

void ProfilPopupLogoutMediator::OnCovered() {
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
    Object().Destroy();
}

void LogoutButtonView::OnInstantiate() {
    ButtonView::OnInstantiate();
    onClick.AddListener(this, [this] { dispatcher->Dispatch(ProfileEvent::LOGOUT_BUTTON_CLICKED); });
}

void MapLogout(BaseContext& context) {
    context.mediationBinder.Bind<ProfilPopupLogoutView>().To<ProfilPopupLogoutMediator>();
    context.popupBinder.Bind(ProfileEvent::LOGOUT_BUTTON_CLICKED).To(TemplateId::POPUP_LOGOUT);
}

void RegisterLogoutTypes(ComponentTypes& types) {
    types.Register<LogoutButtonView>("LogoutButton");
    types.Register<ProfilPopupLogoutView>("ProfilPopupLogoutView");
}

} // namespace pino
