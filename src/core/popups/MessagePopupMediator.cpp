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
    isQuestion = view->isUrgent || view->LeadsOn(); // a tap that was meant for a card leads nowhere, and takes no warning away
}

void MessagePopupMediator::UpdateListeners(bool toAdd) {
    view->onConfirmParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnOkay);
    view->onDismissParam.UpdateListener(toAdd, this, &MessagePopupMediator::OnNo);
    view->onTold.UpdateListener(toAdd, this, &MessagePopupMediator::OnTold);
    for (const AppEvent entered : {AppEvent::ENTERED_GAME, AppEvent::ENTERED_TOURNAMENT})
        dispatcher->UpdateListener(toAdd, entered, this, &MessagePopupMediator::OnGameEntered);
    const auto endAt = [&](const std::vector<EnumValue>& events) {
        for (const EnumValue event : events) dispatcher->UpdateListener(toAdd, event, this, &MessagePopupMediator::End);
    };
    dispatcher->UpdateListener(toAdd, AppEvent::RESTART, this, &MessagePopupMediator::OnRestart);
    endAt({AppEvent::RESTARTED_AUTO_LOGIN, ProfileEvent::LOGOUT, AppEvent::RESTARTED}); // also what comes between the last two
    endAt(view->endsAt);
    if (view->isGamePopup) endAt({GameEvent::CLOSE, ServerEvent::RECONNECT, AppEvent::ENTERED_GAME, AppEvent::ENTERED_TOURNAMENT});
    if (view->isLoginError) endAt({GameEvent::CLOSE, ServerEvent::RECONNECT});
}

void MessagePopupMediator::OnRegister() {
    if (view->isError) transition->SetErrorMode(true);
    if (view->isGamePopup && !IsGameRoom(rooms->currentRoom)) Object().Destroy();
}

// A restart waits for the end of a game, where questions such as the call to a tournament stay open.
void MessagePopupMediator::OnRestart() {
    if (!IsGameRoom(rooms->currentRoom)) End();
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
