/*
 * Builds the called card from one suit toggle and one value toggle. Both kinds of click change the
 * shared `card` and then run UpdateCard(), which stores the proposal and decides on preview,
 * button and texts. Calling the card or none ends the popup and sends the answer, while a change
 * of phase ends it without one.
 */
#include "table/phases/CallingPopup.h"

#include "core/assets/Library.h"
#include "runtime/input/Toggle.h"
#include "table/cards/CardBehaviours.h"
#include "table/cards/CardViews.h"
#include "ui/Labels.h"

namespace pino {

void CallingPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    callButton = &Connect("Button_Call", onCall);
    Connect("Button_No_Call", onNoCall);
}

void CallingPopupView::Init(Calling& aCalling, bool isAmerican, bool hasSevens) {
    calling = &aCalling;
    // Starts from the last proposal, and has to come before the loops, which set the toggles by
    // the suit and value of this card.
    card->SetFace(calling->proposed);
    for (auto* choice : Object().GetAllInChildren<SuitSelectToggleView>()) {
        auto& toggle = choice->Object().Require<Toggle>();
        toggle.SetOnSilently(choice->cardSuit == card->Suit());
        // `&toggle` binds to the component itself, not to the variable of the loop, so it can be
        // used when the click comes.
        toggle.onClick.AddListener(this, [this, &toggle, choice] { OnSuitSelected(toggle, choice->cardSuit); });
    }
    for (auto* choice : Object().GetAllInChildren<ValueSelectToggleView>()) {
        if (choice->cardValue == CardValue::SEVEN) { // the lowest card of the bigger deck
            // Changed before the comparison below: in the American game a proposed nine switches
            // this toggle on, and a click on it chooses the nine.
            if (isAmerican) choice->cardValue = CardValue::NINE;
            if (auto* label = choice->Object().GetInChildren<CardValueView>()) label->Init(choice->cardValue);
            choice->Object().SetActive(hasSevens);
        }
        auto& toggle = choice->Object().Require<Toggle>();
        toggle.SetOnSilently(choice->cardValue == card->Value());
        toggle.onClick.AddListener(this, [this, &toggle, choice] { OnValueSelected(toggle, choice->cardValue); });
    }
    preview = &Library::Make<CardView>(TemplateId::CARD, RequireChild(Object(), "Container_Card"));
    preview->Object().SetRectangle(RectSettings::Stretched());
    // The preview gets the same Card object that the toggles change; UpdateCard() does not hand it
    // over again but merely shows or hides it.
    preview->Init(card);
    UpdateCard();
}

void CallingPopupView::OnSuitSelected(const Toggle& toggle, CardSuit suit) {
    // A click that switches the toggle off leaves the card without a suit, so it is no longer
    // complete and cannot be called.
    card->SetSuit(toggle.IsOn() ? suit : CardSuit::BLANK);
    UpdateCard();
}

void CallingPopupView::OnValueSelected(const Toggle& toggle, CardValue value) {
    card->SetValue(toggle.IsOn() ? value : CardValue::BLANK);
    UpdateCard();
}

// Needs `calling` and `preview`, so Init() calls it last. An incomplete card hides the preview and
// locks the button, but keeps the info text. A complete one is shown; if it is not available, the
// button is locked and the warning replaces the info.
void CallingPopupView::UpdateCard() {
    // Incomplete choices are stored too, so the next popup can go on from them.
    calling->proposed = card->Face();
    preview->Object().SetActive(card->IsKnown());
    const bool isAvailable = card->IsKnown() && calling->IsCardAvailable(card->Face());
    callButton->SetInteractable(isAvailable);
    const bool isOwn = card->IsKnown() && !isAvailable;
    RequireChild(Object(), "Text_Warning").SetActive(isOwn);
    RequireChild(Object(), "Text_Info").SetActive(!isOwn);
}

// ---

void CallingPopupMediator::OnRegister() {
    view->Init(*calling, table->IsAmericanActive(), table->IsRuleActive(PinoRule::BIGGER_DECK));
}

void CallingPopupMediator::UpdateListeners(bool toAdd) {
    TurnPopupMediator::UpdateListeners(toAdd);
    view->onCall.UpdateListener(toAdd, this, &CallingPopupMediator::OnCall);
    view->onNoCall.UpdateListener(toAdd, this, &CallingPopupMediator::OnNoCall);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &CallingPopupMediator::OnPhaseChanged);
}

void CallingPopupMediator::OnCall() {
    End();
    dispatcher->Dispatch(PinoEvent::CALLING_REQUEST_CARD, view->GetCard());
}

// Also reached through Close(), so closing the popup counts as calling no card.
void CallingPopupMediator::OnNoCall() {
    End();
    dispatcher->Dispatch(PinoEvent::CALLING_NO_CARD);
}

// The time for calling is over, so nothing is sent, neither a card nor a refusal.
void CallingPopupMediator::OnPhaseChanged() {
    if (table->Phase() != GamePhase::CALLING) End();
}

} // namespace pino
