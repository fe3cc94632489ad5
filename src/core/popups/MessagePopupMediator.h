#pragma once
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupMediator.h"

namespace pino {

// Turns the answers into PopupEvent::ACTION, so that the popup's action or link is carried out.
class MessagePopupMediator : public PopupMediator<MessagePopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override;

private:
    void OnOkay(const MessagePopupConfig& config);
    void OnNo(const MessagePopupConfig& config);
};

} // namespace pino
