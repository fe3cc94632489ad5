/*
 * Gives the continue button and the popup's own surface one handler, which closes the popup before
 * it raises onContinue.
 */
#include "core/popups/CmpMotivationPopup.h"

#include "core/views/PopupContainer.h"
#include "ui/OnClick.h"

namespace pino {

void CmpMotivationPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Continue", &CmpMotivationPopupView::Continue);
    Object().Require<Button>().onClick.AddListener(this, &CmpMotivationPopupView::Continue);
}

void CmpMotivationPopupView::Continue() {
    // A second press finds the object dying, so that onContinue goes out once.
    if (Object().IsDying()) return;
    onClose.Dispatch();
    Object().Destroy();
    onContinue.Dispatch();
}

} // namespace pino
