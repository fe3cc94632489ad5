#pragma once
#include "game/round/Calling.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

class CardView;
class Toggle;

// What a toggle of the popup stands for; beside the Toggle.
class SuitSelectToggleView : public Component {
public:
    CardSuit cardSuit = CardSuit::BLANK;
};
class ValueSelectToggleView : public Component {
public:
    CardValue cardValue = CardValue::BLANK;
};

// The declarer puts together a card that somebody else should give him, or calls none.
class CallingPopupView : public TablePopupView {
public:
    Signal<> onCall, onNoCall;

    void OnInstantiate() override;
    void Init(Calling& aCalling, bool isAmerican, bool hasSevens);
    CardFace GetCard() const { return card->Face(); }

private:
    void OnSuitSelected(const Toggle& toggle, CardSuit suit);
    void OnValueSelected(const Toggle& toggle, CardValue value);
    void UpdateCard();

    Calling* calling = nullptr;
    CardPtr card = std::make_shared<Card>();
    CardView* preview = nullptr;
    Button* callButton = nullptr;
};

class CallingPopupMediator : public TurnPopupMediator<CallingPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override { OnNoCall(); }

private:
    void OnCall();
    void OnNoCall();
    void OnPhaseChanged();

    Inject<Calling> calling{this};
};

} // namespace pino
