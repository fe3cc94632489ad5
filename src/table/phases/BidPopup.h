#pragma once
#include "game/round/Bidding.h"
#include "table/phases/TablePopup.h"

namespace pino {

// The user's turn to bid: ten more than the standing bid, or higher, or pass.
class BidPopupView : public TablePopupView {
public:
    void OnInstantiate() override;
    void Init(int standingBid);
    int Bid() const { return bid; }
    Signal<> onBid, onPass;

private:
    void Change(int step);
    void Refresh();
    Signal<> onUp, onDown;
    Button *up = nullptr, *down = nullptr, *ok = nullptr;
    int lowest = 0, bid = 0;
};

class BidPopupMediator : public TablePopupMediator<BidPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnBid();
    void OnPass();
};

} // namespace pino
