#pragma once
#include "game/cards/CardAtlas.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The declarer lays cards away: taps in the hand bring them here, and the hand stays free.
class DabbPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    void Show(const Cards& chosen, int wanted, const CardAtlas& atlas);
    Signal<> onOk;

private:
    Button* ok = nullptr;
};

class DabbPopupMediator : public TablePopupMediator<DabbPopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Routine Follow();
    void OnOk();
    Inject<GameModel> table{this};
};

} // namespace pino
