#pragma once
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// Enters a type that derives from Selectable with the attributes that all of these share.
template <class T>
ComponentTypes::Entry<T> RegisterSelectable(ComponentTypes& types, std::string name) {
    return types.Register<T>(std::move(name))
        .Attribute("interactable", &T::SetInteractable)
        .Attribute("hoverTint", &T::hoverTint)
        .Attribute("pressedTint", &T::pressedTint)
        .Attribute("disabledTint", &T::disabledTint)
        .Attribute("fade", &T::fadeSeconds)
        .Attribute("navigable", &T::isNavigable);
}

} // namespace pino
