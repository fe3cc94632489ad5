#include "core/popups/MessagePopupMediator.h"

#include "core/scenes/RoomModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"

namespace pino {

void MessagePopupMediator::OnInstantiate() {
    priority = view->priority;
    isClosable = view->isClosable;
}

void MessagePopupMediator::UpdateListeners(bool toAdd) {
    view->onConfirmParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnOkay);
    view->onDismissParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnNo);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_GAME, this, &MessagePopupMediator::OnGameEntered);
    const auto endAt = [&](std::initializer_list<EnumValue> events) {
        for (const EnumValue event : events) dispatcher->UpdateListener(toAdd, event, this, &MessagePopupMediator::End);
    };
    endAt({AppEvent::RESTART, ProfileEvent::LOGOUT});
    if (view->isGamePopup) endAt({GameEvent::CLOSE, ServerEvent::RECONNECT, AppEvent::ENTERED_GAME});
    if (view->isLoginError) endAt({GameEvent::CLOSE, ServerEvent::RECONNECT, AppEvent::RESTARTED_AUTO_LOGIN});
}

void MessagePopupMediator::OnRegister() {
    if (view->isError) transition->SetErrorMode(true);
    if (view->isGamePopup && !IsGameRoom(rooms->currentRoom)) Object().Destroy();
}

void MessagePopupMediator::OnRemove() {
    if (view->isError) transition->SetErrorMode(false);
}

void MessagePopupMediator::OnOkay(const MessagePopupConfig& config) {
    MessagePopupActionEventData answer{config.deeplink, PopupAction::NONE}; // its own link counts instead of the action
    if (config.deeplink.find_first_not_of(" \t\r\n") == config.deeplink.npos) {
        const bool isOpened = config.action == PopupAction::LINK && !config.link.empty(); // by the view
        answer = {isOpened ? std::string() : ToDeeplink(config.action, config.link), config.action};
    }
    dispatcher->Dispatch(PopupEvent::ACTION, std::move(answer));
}

void MessagePopupMediator::OnNo(const MessagePopupConfig& config) {
    dispatcher->Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{config.dismissDeeplink, PopupAction::NONE});
}

void MessagePopupMediator::Close() {
    view->OnEscapeTriggered();
    PopupMediator::Close();
}

} // namespace pino
