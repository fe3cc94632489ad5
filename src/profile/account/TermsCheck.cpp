#include "profile/account/TermsCheck.h"

#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/TableEvents.h"
#include "profile/Settings.h"
#include "ui/OnClick.h"

namespace pino {

void TermsConfirmedCheckCommand::Execute() {
    if (settings->AreTermsConfirmed()) return;
    // One that a question about the cards has covered gives way to the next: he would be asked twice, and heard twice.
    popups->Close([](const IPopup& popup) { return popup.PopupName() == TemplateId::POPUP_GOOGLE_PLAY_POLICY; });
    Retain();
    auto& popup = Library::Make<GooglePlayPolicyPopupView>(TemplateId::POPUP_GOOGLE_PLAY_POLICY, *world);
    popup.onConfirmButton.AddOnce(this, &TermsConfirmedCheckCommand::OnConfirmed);
    popup.onGone.AddOnce(this, &TermsConfirmedCheckCommand::OnGone);
}

void TermsConfirmedCheckCommand::OnConfirmed() {
    settings->SetTermsConfirmed(true);
    Release();
}

// Who only closes it has not agreed, and may go on as after a no.
void TermsConfirmedCheckCommand::OnGone() {
    if (!settings->AreTermsConfirmed()) settings->SetTermsConfirmed(false);
    Fail();
}

void GooglePlayPolicyPopupView::OnDestroyed() {
    const SceneObject* place = Object().Parent();
    if (!place || !place->IsDying()) onGone.Dispatch();
}

void GooglePlayPolicyPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Confirm", [this] {
        onConfirmButton.Dispatch();
        Object().Destroy();
    });
    OnClick(*this, "Button_Decline", [this] { Object().Destroy(); });
    TimeShown::GiveTimeToRead(RequireChild(Object(), "Button_Confirm"));
}

// What he wanted to say at the table has nobody left to read it.
void GooglePlayPolicyPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, GameEvent::CLOSE, this, &GooglePlayPolicyPopupMediator::Leave);
}

} // namespace pino
