#include "ui/inputs/InputfieldSelector.h"

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"

namespace pino {

void InputfieldSelector::OnShown() {
    if (!GetWorld().System<Screen>().IsMobile()) StartRoutine(SelectSoon());
}

Routine InputfieldSelector::SelectSoon() {
    co_await EndOfFrame(); // whoever made the form has filled it
    auto& input = GetWorld().System<Input>();
    if (const SceneObject* active = input.Selected(); active && !input.IsInFront(*active)) input.Select(nullptr); // it lies behind the form
    SelectFirst();
}

bool InputfieldSelector::SelectFirst() {
    if (GetWorld().System<Input>().Selected()) return false;
    auto fields = Object().GetAllInChildren<InputField>(false);
    std::erase_if(fields, [](const InputField* field) { return !field->IsRunning() || !field->IsInteractable(); });
    if (fields.empty()) return false;
    const auto empty = std::ranges::find_if(fields, &InputField::IsEmpty);
    (empty == fields.end() ? fields.front() : *empty)->Select();
    return true;
}

bool InputfieldSelector::OnKey(const KeyEvent& event) { return event.Pressed(Key::TAB) && SelectFirst(); }

} // namespace pino
