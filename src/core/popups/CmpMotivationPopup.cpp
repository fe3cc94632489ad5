#include "core/popups/CmpMotivationPopup.h"

#include "core/views/PopupContainer.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void CmpMotivationPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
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
