/*
 * Finds the popup's buttons by name and passes their clicks to the virtual handlers.
 */
#include "core/popups/DecisionPopup.h"

#include <stdexcept>

namespace pino {

void DecisionPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    // Without this button cancelButton stays null, and OnClickCancel then raises onOk instead.
    if (SceneObject* cancel = Object().FindDeepChild("Button_Cancel")) {
        cancelButton = &cancel->Require<Button>();
        cancelButton->onClick.AddListener(this, &DecisionPopupView::OnClickCancel);
    }
    SceneObject* okay = Object().FindDeepChild("Button_OK");
    if (!okay) throw std::runtime_error("the template has no Button_OK");
    okayButton = &okay->Require<Button>();
    okayButton->onClick.AddListener(this, &DecisionPopupView::OnClickOkay);
}

} // namespace pino
