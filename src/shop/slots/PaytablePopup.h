#pragma once
#include "core/popups/PopupMediator.h"
#include "events/ScreenEvent.h"
#include "shop/slots/SlotMachineModel.h"

namespace pino {

// What the pictures of the slot machine pay at the player's stake.
class PaytablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const PaytableData& paytable, int bet);

private:
    void SetTextfields(SceneObject& block, const std::vector<PaytableBlock>& lines, int bet);
};

class PaytablePopupMediator : public PopupMediator<PaytablePopupView> {
public:
    void OnRegister() override { view->Init(model->payTableData, model->GetBet()); }
    // The machine may be closed while he reads.
    void UpdateListeners(bool toAdd) override { dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &PaytablePopupMediator::Leave); }

private:
    Inject<SlotMachineModel> model{this};
};

} // namespace pino
