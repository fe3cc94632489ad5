#include "core/popups/MessagePopupMediator.h"

namespace pino {

void MessagePopupMediator::OnInstantiate() {
    priority = view->priority;
    isClosable = view->isClosable;
}

void MessagePopupMediator::UpdateListeners(bool toAdd) {
    view->onConfirmParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnOkay);
    view->onDismissParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnNo);
}

void MessagePopupMediator::OnOkay(const MessagePopupConfig& config) {
    const bool hasOwnLink = config.deeplink.find_first_not_of(" \t\r\n") != config.deeplink.npos;
    dispatcher->Dispatch(
        PopupEvent::ACTION,
        MessagePopupActionEventData{hasOwnLink ? config.deeplink : ToDeeplink(config.action, config.link), config.action});
}

void MessagePopupMediator::OnNo(const MessagePopupConfig& config) {
    dispatcher->Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{config.dismissDeeplink, PopupAction::NONE});
}

void MessagePopupMediator::Close() {
    view->OnEscapeTriggered();
    PopupMediator::Close();
}

} // namespace pino
