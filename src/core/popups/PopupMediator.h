#pragma once
#include "core/popups/BasePopupView.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "runtime/SceneObject.h"
#include "ui/Appear.h"
#include "wiring/BaseMediator.h"

namespace pino {

// Base of the mediators of popups: keeps the popup model informed. Derived ones set the flags of IPopup in
// OnInstantiate; when OnRegister runs, the popup is announced and in front of the others.
template <class View>
class PopupMediator : public BaseMediator<View>, public IPopup {
public:
    SceneObject& Go() const override { return this->Object(); }
    void Close() override { Go().Destroy(); }

private:
    void OnJoined() override {
        if (auto* popup = Go().template Get<BasePopupView>()) popup->Configure(isFullScreen);
        this->dispatcher->template Dispatch<IPopup*>(PopupEvent::SHOW, this);
        Go().MoveToFront();
        Appear(Go());
    }
    void OnLeft() override { this->dispatcher->template Dispatch<IPopup*>(PopupEvent::CLOSED, this); }
};

} // namespace pino
