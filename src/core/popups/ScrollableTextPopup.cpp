/*
 * Puts the popup into the lobby's container once its base is set up, and writes its texts into
 * labels found by element name.
 */
#include "core/popups/ScrollableTextPopup.h"

#include "core/views/PopupContainer.h"
#include "ui/Labels.h"

namespace pino {

void ScrollableTextPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
}

void ScrollableTextPopupView::SetHeaderText(const std::string& text) {
    SetLabelText(Object(), "Text_Popup_Headline", text);
}

void ScrollableTextPopupView::SetContentText(const std::string& text) { SetLabelText(Object(), "textContent", text); }

} // namespace pino
