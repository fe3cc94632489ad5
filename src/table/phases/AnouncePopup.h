#pragma once
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The declarer names the trump, or one of the games without.
class AnouncePopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    void Init(bool hasDurch, bool hasBettel);
    PinoGameType Game() const;
    Signal<> onChanged, onOk;

private:
    void Choose(PinoGameType newGame);
    PinoGameType game = PinoGameType::HEARTS;
    bool isGivenUp = false;
};

class AnouncePopupMediator : public TablePopupMediator<AnouncePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnChanged();
    void OnOk();
    Inject<GameModel> table{this};
};

} // namespace pino
