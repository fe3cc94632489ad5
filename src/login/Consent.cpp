#include "login/Consent.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "integrations/ads/IAdService.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void CheckConsentFlowCommand::Execute() {
    Retain(Until::CONNECTION);
    StartRoutine(Ask());
}

Routine CheckConsentFlowCommand::Ask() {
    const double end = world->GetClock().RealTime() + longestWait;
    co_await Until([=, this] {
        return ads->GetConsentState() != ConsentState::UNKNOWN || world->GetClock().RealTime() >= end;
    });
    if (ads->GetConsentState() != ConsentState::REQUIRED) {
        Release();
        co_return;
    }
    auto& popup = Library::Make<CmpMotivationPopupView>(TemplateId::POPUP_CMP_MOTIVATION, *world);
    popup.onContinue.AddOnce(this, &CheckConsentFlowCommand::ShowForm);
}

void CheckConsentFlowCommand::ShowForm() {
    ads->ShowConsentForm({this, &CheckConsentFlowCommand::Release});
}

void CmpMotivationPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOGIN);
    RequireChild(Object(), "Button_Continue")
        .Require<KavrinButton>()
        .onClick.AddListener(this, &CmpMotivationPopupView::Continue);
    Object().Require<Button>().onClick.AddListener(this, &CmpMotivationPopupView::Continue);
}

void CmpMotivationPopupView::Continue() {
    if (Object().IsDying()) return;
    onClose.Dispatch();
    Object().Destroy();
    onContinue.Dispatch();
}

} // namespace pino
