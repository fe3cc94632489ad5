#include "core/popups/PopupCommands.h"

#include "core/links/IDeeplinkService.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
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

void PopupActionCommand::Execute() {
    const auto& data = Data<MessagePopupActionEventData>();
    // Before the lobby and at a table links wait, but not what the player's own answer does.
    const bool canWait = data.action == PopupAction::NONE;
    if (!data.deeplink.empty() && deeplinks && (canWait || deeplinks->IsFollowing()))
        deeplinks->DispatchDeeplink(data.deeplink);
    else
        dispatcher->Dispatch(data.action);
}

} // namespace pino
