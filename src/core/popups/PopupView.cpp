/*
 * Hangs a popup in the container that its place names, and reports its coming and going without a
 * mediator.
 */
#include "core/popups/PopupView.h"

#include "core/popups/PopupMediator.h"

namespace pino {

void PopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    (isFullScreen ? SetStretchedPopupParent : SetPopupParent)(Object(), place);
}

void PopupView::UpdateListeners(bool toAdd) {
    if (toAdd) JoinPopups(*this, *dispatcher);
    else LeavePopups(*this, *dispatcher);
}

} // namespace pino
