/*
 * Leads the player through the fields of a form. On devices that aren't mobile, showing it selects
 * the first empty field after the frame has ended, or the first one if none is empty. After a
 * submit the next empty field follows, and Tab selects a field when nothing is selected.
 */
#include "ui/inputs/InputfieldSelector.h"

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"

namespace pino {

void InputfieldSelector::OnInstantiate() {
    for (InputField* field : Object().GetAllInChildren<InputField>())
        field->onSubmit.AddListener(this, [this, field] { GoOnAfter(*field); });
}

void InputfieldSelector::OnShown() {
    if (!GetWorld().System<Screen>().IsMobile()) StartRoutine(SelectSoon());
}

Routine InputfieldSelector::SelectSoon() {
    co_await EndOfFrame(); // whoever made the form has filled it
    auto& input = GetWorld().System<Input>();
    if (const SceneObject* active = input.Selected(); active && !input.IsInFront(*active)) input.Select(nullptr); // it lies behind the form
    SelectFirst();
}

std::vector<InputField*> InputfieldSelector::Fields() const {
    auto fields = Object().GetAllInChildren<InputField>(false);
    std::erase_if(fields, [](const InputField* field) { return !field->IsRunning() || !field->IsInteractable(); });
    return fields;
}

bool InputfieldSelector::SelectFirst() {
    // An existing selection is left alone.
    if (GetWorld().System<Input>().Selected()) return false;
    const auto fields = Fields();
    if (fields.empty()) return false;
    const auto empty = std::ranges::find_if(fields, &InputField::IsEmpty);
    (empty == fields.end() ? fields.front() : *empty)->Select();
    return true;
}

void InputfieldSelector::GoOnAfter(const InputField& left) {
    const auto fields = Fields();
    // The search begins at the field just left and doesn't wrap around, so empty fields before it
    // are passed over. If that field can no longer be used, find returns the end and nothing
    // follows.
    const auto next = std::find_if(std::ranges::find(fields, &left), fields.end(),
                                   [&](const InputField* field) { return field != &left && field->IsEmpty(); });
    isLedOn = next != fields.end();
    if (isLedOn) (*next)->Select();
}

bool InputfieldSelector::OnKey(const KeyEvent& event) {
    // Reports Return once after a submit that led on to another field; the exchange resets the
    // flag for the next press.
    if (event.Pressed(Key::RETURN)) return std::exchange(isLedOn, false);
    const bool isCovered = !GetWorld().System<Input>().IsInFront(Object()); // Tab leads through what lies over it
    return event.Pressed(Key::TAB) && !isCovered && SelectFirst();
}

} // namespace pino
