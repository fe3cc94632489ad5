#pragma once
#include "core/popups/PopupMediator.h"

namespace pino {

// A popup with "Button_OK", which its template must have, and perhaps "Button_Cancel".
class DecisionPopupView : public BasePopupView {
public:
    Signal<> onOk, onCancel;
    Button *okayButton = nullptr, *cancelButton = nullptr;

    void OnInstantiate() override;
    virtual void OnClickOkay() { onOk.Dispatch(); }
    virtual void OnClickCancel() { (cancelButton ? onCancel : onOk).Dispatch(); }
};

// Both answers close the popup: override them to do something first.
template <class View>
class DecisionPopupMediator : public PopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        this->view->onOk.UpdateListener(toAdd, this, &DecisionPopupMediator::OnOk);
        this->view->onCancel.UpdateListener(toAdd, this, &DecisionPopupMediator::OnCancel);
    }
    virtual void OnOk() { this->Object().Destroy(); }
    virtual void OnCancel() { this->Object().Destroy(); }
};

} // namespace pino
