#include "table/phases/BidPopup.h"

#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

namespace {

constexpr int step = 10;

} // namespace

void BidPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    up = &Connect("Button_Up", onUp);
    down = &Connect("Button_Down", onDown);
    ok = &Connect("Button_OK", onBid);
    Connect("Button_Pass", onPass);
    onUp.AddListener(this, [this] { Change(step); });
    onDown.AddListener(this, [this] { Change(-step); });
}

void BidPopupView::Init(int standingBid) {
    bid = lowest = standingBid + step;
    Refresh();
}

void BidPopupView::Change(int by) {
    bid = std::clamp(bid + by, lowest, std::max<int>(lowest, rules::HIGHEST_BID));
    Refresh();
}

void BidPopupView::Refresh() {
    const bool canBid = lowest <= rules::HIGHEST_BID;
    ok->Object().SetActive(canBid);
    up->SetInteractable(bid < rules::HIGHEST_BID);
    down->SetInteractable(bid > lowest);
    Label("Text_Value").SetText(canBid ? std::to_string(bid) : "–");
    Object().FindDeepChild("Text_Hint")->Require<LocalizedText>().SetTerm(
        canBid ? "game/popups/bid/question" : "game/popups/bid/maxbid_reached", {lowest - step});
}

void BidPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onBid.UpdateListener(toAdd, this, &BidPopupMediator::OnBid);
    view->onPass.UpdateListener(toAdd, this, &BidPopupMediator::OnPass);
    dispatcher->UpdateListener(toAdd, PinoEvent::BIDDING_OVER, this, &BidPopupMediator::End);
}

void BidPopupMediator::OnBid() {
    End();
    dispatcher->Dispatch(PinoEvent::BIDDING_REQUEST_CALL, view->Bid());
}

void BidPopupMediator::OnPass() {
    End();
    dispatcher->Dispatch(PinoEvent::BIDDING_REQUEST_PASS);
}

} // namespace pino
