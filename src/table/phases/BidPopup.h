#pragma once
#include "game/round/Bidding.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The user's turn to bid: ten more than the standing bid, or higher, or pass. After a bid it stays, for the others'
// answers, until a higher one is made.
class BidPopupView : public TablePopupView {
public:
    Signal<> onOk, onPass, onChosen;
    int currentBidValue = 0; // chosen by the player
    bool takesPlace = false; // of the one for the last bid

    void OnInstantiate() override;
    void Init(HandType hand); // the player's
    // Somebody has bid, and it is the user's turn.
    void Call(const BidData& data);
    // Somebody else has passed meanwhile.
    void Pass(const BidData& data);
    void CheckCall(const BidData& data);
    void SetBidValue(int value); // or the next that is possible

private:
    void CheckContainers(const BidData& data);
    void Show(const char* part, bool isShown);
    void ShowOwnTurn(bool isOwnTurn);
    void SetContainersMaxBid();
    void OnOk();
    SceneObject& Part(const char* name) const;

    Signal<> onUp, onDown, onOkClicked;
    Button *upButton = nullptr, *downButton = nullptr, *okButton = nullptr;
    int minBidValue = 0;
};

class BidPopupMediator : public TurnPopupMediator<BidPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnOkClicked();
    void OnPassClicked();
    void OnChosen() { bidding->proposed = view->currentBidValue; }
    Inject<Bidding> bidding{this};
};

} // namespace pino
