#pragma once
#include "core/popups/PopupView.h"
#include "protocol/ServerCommandTypes.h"
#include "ui/OnClick.h"

namespace pino {

// Tells what happens next: TemplateId::POPUP_FIRST_TIME_TABLE_CREATION. It is in nobody's way when the game begins.
class FirstTimeTableCreationPopupView : public PopupView {
public:
    FirstTimeTableCreationPopupView() { place = PopupContainer::LOBBY; }
    void OnInstantiate() override {
        PopupView::OnInstantiate();
        OnClick(*this, "Button_OK", &FirstTimeTableCreationPopupView::OnClickClose);
    }
    void UpdateListeners(bool toAdd) override {
        PopupView::UpdateListeners(toAdd);
        dispatcher->UpdateListener(toAdd, ServerCommandTypes::GAME_SETUP, this, &FirstTimeTableCreationPopupView::OnClickClose);
    }
};

} // namespace pino
