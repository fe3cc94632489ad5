#include "runtime/input/Button.h"
#include "runtime/input/InputField.h"
#include "runtime/input/PointerArea.h"
#include "runtime/input/Toggle.h"
#include "runtime/input/SelectableTypes.h"

namespace pino {

template <>
inline constexpr EnumName<Accepts> enumNames<Accepts>[] = {
    {"all", Accepts::ALL}, {"plain", Accepts::PLAIN}, {"digits", Accepts::DIGITS}};

void RegisterInputTypes(ComponentTypes& types) {
    RegisterSelectable<Button>(types, "Button");
    RegisterSelectable<Toggle>(types, "Toggle").Attribute("on", &Toggle::SetOnSilently);
    types.Register<ToggleGroup>("ToggleGroup").Attribute("allowsNone", &ToggleGroup::allowsNone);
    RegisterSelectable<InputField>(types, "InputField")
        .Attribute("limit", &InputField::SetLimit)
        .Attribute("multiLine", &InputField::SetMultiLine)
        .Attribute("password", &InputField::SetPassword)
        .Attribute("accepts", &InputField::SetAccepts);
    types.Register<PointerArea>("PointerArea");
}

} // namespace pino
