/*
 * Shows the cards that the player picks from his hand to lay away or to pass on, and a notice
 * while others do so. The view never changes the choice itself: a tap goes out through
 * onCardTapped, the mediator passes it on, and the model's answer comes back through SetSelection.
 * Init has to make the cards before the first SetSelection, which only fills those that exist.
 */
#include "table/phases/PickCardsPopups.h"

#include "core/assets/Library.h"
#include "runtime/input/Input.h"
#include "table/cards/CardViews.h"
#include "ui/Labels.h"

namespace pino {

void DabbPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    ok = &Connect("Button_Ok", onConfirm);
    ok->SetInteractable(false);
}

void DabbPopupView::Init(int size) {
    // Ends at the first number without a slot. With six slots and a size of 4, slot_0 to slot_3
    // get a card and the last two are hidden.
    for (int i = 0; SceneObject* slot = Object().FindDeepChild("slot_" + std::to_string(i)); ++i) {
        slot->SetActive(i < size);
        if (i >= size) continue;
        auto& card = Library::Make<CardView>(TemplateId::CARD, *slot);
        card.Object().SetRectangle(RectSettings::Stretched());
        // A blank card holds the empty place, and the test for IsKnown below drops taps on it.
        card.Init(std::make_shared<Card>());
        card.Object().AddComponent<TimeShown>();
        for (auto* signal : {&card.onTap, &card.onStartDrag}) // in the hand both bring it here
            signal->AddListener(this, [this](ICardView& meant) {
                if (meant.GetCard()->IsKnown()) onCardTapped.Dispatch(meant.GetCard());
            });
        cards.push_back(&card);
    }
    SetLabelTerm(Object(), "Text_Question", "game/popups/dabb/question", {size});
}

void DabbPopupView::SetSelection(bool isValid, const Cards& selection) {
    // If A, B and C are chosen and A goes back, B moves to the first place and C to the second.
    // Both changed, so their time starts again and a pending click is dropped, while the third
    // place is hidden.
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const bool isTaken = i < selection.size();
        // A double tap or drag takes back one card, not also the next, which moves up.
        if (isTaken && cards[i]->GetCard() != selection[i]) {
            cards[i]->Object().Require<TimeShown>().Restart();
            GetWorld().System<Input>().DropClick(cards[i]->Object());
        }
        cards[i]->Init(isTaken ? selection[i] : std::make_shared<Card>());
        // The empty place shows through.
        cards[i]->Object().SetActive(isTaken);
    }
    ok->SetInteractable(isValid);
}

void TradingPopupView::OnInstantiate() {
    DabbPopupView::OnInstantiate();
    Init(Trading::cardCount);
    // Has to follow Init, which writes the question of the dabb into the same text.
    SetLabelTerm(Object(), "Text_Question", "game/popups/trading/question", {Trading::cardCount});
}

void TradingPopupMediator::OnRegister() {
    PickCardsPopupMediator::OnRegister();
    const bool isAnswer = bidding->Winner() == table->myPlayer; // the partner has given first
    SetLabelTerm(Object(), "Text_Hint", isAnswer ? "game/popups/trading/hint_back" : "game/popups/trading/hint");
}

// --- While others choose

void TradingInfoPopupView::Init(bool isByOpponents) {
    SetLabelTerm(Object(), "Text_Message",
                 isByOpponents ? "game/popups/trading/opponent_picking" : "game/popups/trading/partner_picking");
}

void TradingInfoPopupView::SetActivePlayer(const CardPlayerPtr& player) {
    // His own turn ends the notice. No player at all leaves it standing.
    if (player && player->isMe) Object().Destroy();
}

void TradingInfoPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &TradingInfoPopupMediator::End);
    dispatcher->UpdateListener(toAdd, GameEvent::ACTIVE_PLAYER, view, &TradingInfoPopupView::SetActivePlayer);
}

} // namespace pino
