#pragma once
#include "core/popups/BasePopupView.h"
#include "core/popups/IPopup.h"
#include "core/views/PopupContainer.h"

namespace pino {

// A popup that only shows something. Its template says where it hangs and how urgent it is:
//
//     <Popup place="lobby" priority="2"/>
//
// Whoever opens it fills in its texts; it needs neither a view of its own nor a mediator.
class PopupView : public BasePopupView, public IPopup {
public:
    PopupContainer place = PopupContainer::APP;

    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    SceneObject& Go() const override { return Object(); }
    void Close() override { OnClickClose(); }
};

} // namespace pino
