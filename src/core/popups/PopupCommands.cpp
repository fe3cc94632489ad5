#include "core/popups/PopupCommands.h"

#include "core/links/IDeeplinkService.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "runtime/SceneObject.h"

namespace pino {

void ShowPopupCommand::Execute() {
    model->Add(*Data<IPopup*>());
    dispatcher->Dispatch(PopupEvent::CHANGE);
}

void ClosedPopupCommand::Execute() {
    model->Remove(HasData() ? Data<IPopup*>() : nullptr);
    dispatcher->Dispatch(PopupEvent::CHANGE);
}

void ClosePopupCommand::Execute() {
    IPopup* top = model->Top();
    if (top && top->isClosable && !top->Go().IsDying()) top->Close();
}

// Links wait for the lobby, and with them what is to be found only there. All else that the player's own answer does
// happens at once.
bool PopupActionCommand::CanWait(PopupAction action) const {
    const bool isInLobby = action == PopupAction::MINISLOTS || action == PopupAction::MY_PROFILE;
    return action == PopupAction::NONE || (isInLobby && !screens->isLobbyReady);
}

void PopupActionCommand::Execute() {
    const auto& data = Data<MessagePopupActionEventData>();
    if (!data.deeplink.empty() && deeplinks && (CanWait(data.action) || deeplinks->IsFollowing()))
        deeplinks->DispatchDeeplink(data.deeplink);
    else
        dispatcher->Dispatch(data.action);
}

} // namespace pino
