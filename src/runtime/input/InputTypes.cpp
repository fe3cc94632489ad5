/*
 * Enters the input components in the given ComponentTypes under their names, the selectable ones
 * through a shared helper, and ties attributes to a setter or directly to a field.
 */
#include "runtime/input/Button.h"
#include "runtime/input/PointerArea.h"
#include "runtime/input/SelectableTypes.h"
#include "runtime/input/Toggle.h"

namespace pino {

void RegisterInputTypes(ComponentTypes& types) {
    RegisterSelectable<Button>(types, "Button");
    RegisterSelectable<Toggle>(types, "Toggle").Attribute("on", &Toggle::SetOnSilently);
    types.Register<ToggleGroup>("ToggleGroup").Attribute("allowsNone", &ToggleGroup::allowsNone);
    RegisterInputField<InputField>(types);
    types.Register<PointerArea>("PointerArea");
}

} // namespace pino
