/*
 * Lets the user choose a bid between the next possible value and the highest one, then send it or
 * pass. Call() sets the lower limit from the standing bid, and SetBidValue() keeps the chosen
 * value within the limits. After OK the popup stays and shows the own bid, until CheckCall() sees
 * a different one or the bidding is over. The mediator passes bidding events to the view and its
 * answers to the dispatcher.
 */
#include "table/phases/BidPopup.h"

#include "game/table/GameModel.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "ui/Appear.h"
#include "ui/Labels.h"

namespace pino {

void BidPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    upButton = &Connect("Button_Arrow_Up", onUp);
    downButton = &Connect("Button_Arrow_Down", onDown);
    okButton = &Connect("Button_OK", onOkClicked);
    Connect("Button_Pass", onPass);
    // onChosen is sent for the arrows alone, so a value set by Call() does not replace the
    // player's remembered proposal.
    const auto change = [this](int step) { SetBidValue(currentBidValue + step), onChosen.Dispatch(); };
    // The lambda copies `change`, a local that is gone by the time the button is clicked.
    onUp.AddListener(this, [=] { change(rules::BID_STEP); });
    onDown.AddListener(this, [=] { change(-rules::BID_STEP); });
    onOkClicked.AddListener(this, &BidPopupView::OnOk);
    // He has to bid or pass first; OnOk() brings the button back.
    closeButton->Object().SetActive(false);
}

SceneObject& BidPopupView::Part(const char* name) const { return RequireChild(Object(), name); }

void BidPopupView::Init(HandType hand) {
    SetLabelTerm(Object(), "Headline", "game/popups/bid/headline", {Term{ShortHandTypeTerm(hand)}});
}

// With a standing bid of 200 and a step of ten the minimum becomes 210. Without a bidding player
// the player's part keeps its old content. At the highest bid the minimum ends up above the limit,
// which Pass() later takes as the sign to leave the pass-only view alone.
void BidPopupView::Call(const BidData& data) {
    if (data.biddingPlayer) {
        ShowPlayer(*data.biddingPlayer);
        SetLabelNumber(Object(), "Player_Value", data.value);
    }
    minBidValue = data.value + rules::BID_STEP;
    if (data.value >= rules::HIGHEST_BID) return SetContainersMaxBid();
    CheckContainers(data);
    SetBidValue(minBidValue);
}

// The data must name a passing player here, unlike the bidding player in Call().
void BidPopupView::Pass(const BidData& data) {
    ShowPlayer(*data.passingPlayer);
    SetLabelTerm(Object(), "Player_Value", "game/bubble_chat/pass");
    if (minBidValue <= rules::HIGHEST_BID) CheckContainers(data);
}

// The own bid comes back with the same value and leaves the popup open; after an own 210, a call
// of 220 closes it.
void BidPopupView::CheckCall(const BidData& data) {
    if (data.value != currentBidValue) Object().Destroy();
}

void BidPopupView::CheckContainers(const BidData& data) {
    Show("Container_Player", true);
    // Without a current player it counts as somebody else's turn.
    ShowOwnTurn(data.currentPlayer && data.currentPlayer->isMe);
}

// Keeps its place: else the dialog and the own bid leap with each answer of the others.
void BidPopupView::Show(const char* part, bool isShown) {
    auto& group = Part(part).Require<Group>();
    group.SetAlpha(isShown ? 1 : 0);
    group.SetInteractable(isShown);
}

void BidPopupView::ShowOwnTurn(bool isOwnTurn) {
    Show("Container_Buttons", isOwnTurn);
    Part("Container_Total").SetActive(isOwnTurn);
    Part("Container_Message").SetActive(!isOwnTurn);
}

void BidPopupView::SetBidValue(int value) {
    // The upper limit is raised to the minimum if that lies above the highest bid, as std::clamp
    // needs its limits in order. The value is then the minimum, and both arrows disappear.
    currentBidValue = std::clamp(value, minBidValue, std::max<int>(minBidValue, rules::HIGHEST_BID));
    downButton->Object().SetActive(currentBidValue > minBidValue);
    upButton->Object().SetActive(currentBidValue < rules::HIGHEST_BID);
    SetLabelNumber(Object(), "Value_Total", currentBidValue);
}

// Nobody can bid more: all that is left is to pass.
void BidPopupView::SetContainersMaxBid() {
    // Comes first because it also shows the total and hides the message, which the next lines turn
    // round again.
    ShowOwnTurn(true);
    Part("Container_Total").SetActive(false);
    Part("Container_Message").SetActive(true);
    okButton->Object().SetActive(false);
    SetLabelTerm(Part("Value_Message"), "game/popups/bid/maxbid_reached");
}

void BidPopupView::OnOk() {
    ShowOwnTurn(false);
    SetLabelText(Part("Value_Message"), GetWorld().System<Localisation>().GetCulture().Number(currentBidValue) + "!");
    SetLabelTerm(Object(), "Headline", "game/popups/bid/sent");
    Show("Container_Player", false);
    closeButton->Object().SetActive(true);
    onOk.Dispatch();
}

// ---

void BidPopupMediator::OnRegister() {
    if (view->takesPlace && !table->paused) AppearAtOnce(Object());
    view->Init(table->myPlayer ? table->myPlayer->handType : HandType::NONE);
    // Goes through the same limits, so a remembered value below the minimum is raised to it.
    view->SetBidValue(bidding->proposed);
}

void BidPopupMediator::UpdateListeners(bool toAdd) {
    TurnPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, PinoEvent::BIDDING_PASS, view, &BidPopupView::Pass);
    dispatcher->UpdateListener(toAdd, PinoEvent::BIDDING_CALL, view, &BidPopupView::CheckCall);
    dispatcher->UpdateListener(toAdd, PinoEvent::BIDDING_OVER, this, &BidPopupMediator::End);
    view->onOk.UpdateListener(toAdd, this, &BidPopupMediator::OnOkClicked);
    view->onPass.UpdateListener(toAdd, this, &BidPopupMediator::OnPassClicked);
    view->onChosen.UpdateListener(toAdd, this, &BidPopupMediator::OnChosen);
}

// Does not end the popup, unlike passing: it waits for the others' answers, and from now on it may
// be closed.
void BidPopupMediator::OnOkClicked() {
    isClosable = true;
    SetBlocker(false); // the others may think for long: he talks to them meanwhile, or takes a break
    dispatcher->Dispatch(PinoEvent::BIDDING_REQUEST_CALL, view->currentBidValue);
}

void BidPopupMediator::OnPassClicked() {
    End();
    dispatcher->Dispatch(PinoEvent::BIDDING_REQUEST_PASS);
}

} // namespace pino
