/*
 * Shows the declarer which cards he has laid away so far and, on OK, dispatches the event that
 * returns them. The mediator's routine reads the choice from the table again in each frame while
 * the phase is DABB, so the view keeps no copy of it that could fall behind.
 */
#include "table/phases/DabbPopup.h"

#include "runtime/World.h"
#include "runtime/draw/Image.h"

namespace pino {

void DabbPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    ok = &Connect("Button_OK", onOk);
}

void DabbPopupView::Show(const Cards& chosen, int wanted, const CardAtlas& atlas) {
    const auto slots = Object().FindDeepChild("Slots")->Children();
    for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
        const bool isTaken = i < static_cast<int>(chosen.size());
        slots[i]->SetActive(i < wanted);
        // With two cards chosen and three wanted, slots 0 and 1 show faces, slot 2 is open but
        // empty, and OK stays locked.
        slots[i]->GetInChildren<Image>()->SetSprite(isTaken ? atlas.GetCard(chosen[i]->Face()) : nullptr);
    }
    ok->SetInteractable(static_cast<int>(chosen.size()) == wanted);
}

void DabbPopupMediator::OnInstantiate() {
    TablePopupMediator::OnInstantiate();
    isExclusive = false;
}

void DabbPopupMediator::OnRegister() { StartRoutine(Follow()); }

void DabbPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onOk.UpdateListener(toAdd, this, &DabbPopupMediator::OnOk);
}

Routine DabbPopupMediator::Follow() {
    while (table->Phase() == GamePhase::DABB) {
        view->Show(table->invisible.GetCards(), table->dabbSize, Object().GetWorld().System<CardAtlas>());
        co_await NextFrame();
    }
    End(); // time was up
}

void DabbPopupMediator::OnOk() { dispatcher->Dispatch(PinoEvent::DABB_SEND_RETURN); }

} // namespace pino
