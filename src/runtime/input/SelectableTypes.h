/*
 * Lists the text names of the enum values and attributes of selectable components.
 * RegisterInputField extends the entry that RegisterSelectable returns, so text fields have the
 * shared attributes too.
 */
#pragma once
#include "runtime/input/InputField.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

template <>
inline constexpr EnumName<Accepts> enumNames<Accepts>[] = {
    {"all", Accepts::ALL}, {"plain", Accepts::PLAIN}, {"digits", Accepts::DIGITS}};
template <>
inline constexpr EnumName<Keyboard> enumNames<Keyboard>[] = {
    {"exact", Keyboard::EXACT}, {"prose", Keyboard::PROSE}, {"mail", Keyboard::MAIL}};

// Enters a type that derives from Selectable with the attributes that all of these share.
template <class T>
ComponentTypes::Entry<T> RegisterSelectable(ComponentTypes& types, std::string name) {
    // "interactable" goes through its setter, which updates the look. The tints and the fade are
    // plain fields: a new value shows only when UpdateLook next runs.
    return types.Register<T>(std::move(name))
        .Attribute("interactable", &T::SetInteractable)
        .Attribute("leadsAway", &T::leadsAway)
        .Attribute("hoverTint", &T::hoverTint)
        .Attribute("pressedTint", &T::pressedTint)
        .Attribute("disabledTint", &T::disabledTint)
        .Attribute("fade", &T::fadeSeconds);
}

// The same for text fields.
template <class T>
void RegisterInputField(ComponentTypes& types) {
    // The name is the same for whatever T is given; T must have these setters besides the members
    // of Selectable.
    RegisterSelectable<T>(types, "InputField")
        .Attribute("limit", &T::SetLimit)
        .Attribute("multiLine", &T::SetMultiLine)
        .Attribute("password", &T::SetPassword)
        .Attribute("accepts", &T::SetAccepts)
        .Attribute("keyboard", &T::SetKeyboard);
}

} // namespace pino
