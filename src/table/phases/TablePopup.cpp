#include "table/phases/TablePopup.h"

#include "core/views/PopupContainer.h"
#include "runtime/text/Text.h"

namespace pino {

void TablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::GAME);
}

Text& TablePopupView::Label(const char* name) { return Object().FindDeepChild(name)->Require<Text>(); }

Button& TablePopupView::Connect(const char* name, Signal<>& signal) {
    Button& button = Object().FindDeepChild(name)->Require<Button>();
    button.onClick.AddListener(this, [&signal] { signal.Dispatch(); });
    return button;
}

} // namespace pino
