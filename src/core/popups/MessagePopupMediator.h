#pragma once
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupMediator.h"

namespace pino {

// Turns the answers into PopupEvent::ACTION, so that the popup's action or link is carried out. Ends the popup when what
// it speaks of is over.
class MessagePopupMediator : public PopupMediator<MessagePopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override;

private:
    void OnOkay(const MessagePopupConfig& config);
    void OnNo(const MessagePopupConfig& config);
    void End() { Object().Destroy(); }
    void OnRestart();
    void OnTold() { JoinPopups(*this, *dispatcher); }
    void OnGameEntered() { view->OnGameEntered(); }

    Inject<struct RoomModel> rooms{this};
    Inject<class TransitionService> transition{this};
};

} // namespace pino
