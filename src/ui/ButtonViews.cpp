/*
 * Turns clicks on buttons and toggles into signals, and for EventButton into an event at the
 * dispatcher. The button's own click is passed on to onClick, which Tell listens to when an event
 * is set.
 */
#include "ui/ButtonViews.h"

#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"

namespace pino {

void ButtonView::OnInstantiate() {
    button = &Object().Require<Button>();
    button->onClick.AddListener(this, [this] { onClick.Dispatch(); });
}

void EventButton::OnInstantiate() {
    ButtonView::OnInstantiate();
    if (event) onClick.AddListener(this, &EventButton::Tell);
}

void EventButton::Tell() {
    const double now = GetWorld().GetClock().RealTime();
    // With a pause of 2, a press at 10.0 tells the event and one at 11.9 does not; ignored presses
    // do not lengthen the pause.
    if (now < pausedUntil) return;
    pausedUntil = now + pause;
    dispatcher->Dispatch(*event);
}

void EventButton::UpdateListeners(bool toAdd) {
    if (toAdd && isOptional && event && !dispatcher->IsAnswered(*event)) Object().SetActive(false);
}

void ToggleButtonView::OnInstantiate() { toggle = &Object().Require<Toggle>(); }

bool ToggleButtonView::IsOn() const { return toggle->IsOn(); }

void ToggleButtonView::SetOn(bool on) { toggle->SetOn(on); }

void ToggleButtonView::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::LEFT) onClick.Dispatch(*toggle);
}

} // namespace pino
