/*
 * Keeps the places that each FlyTarget enters when it is shown; a later one of the same name
 * replaces the earlier.
 */
#include "ui/LobbyUIReferences.h"

#include "ui/ChipsCounterView.h"

namespace pino {

SceneObject* LobbyUIReferences::LastShown(const std::string& name) const {
    const auto found = places.find(name);
    return found == places.end() ? nullptr : found->second.Get();
}

SceneObject* LobbyUIReferences::Find(const std::string& name) const {
    SceneObject* place = LastShown(name);
    return place && place->IsRunning() ? place : nullptr;
}

ChipsCounterView* LobbyUIReferences::ChipsButton() const {
    // Starts from the icon's parent, as the counter is beside the icon and not below it.
    const SceneObject* icon = LastShown("chipsButton");
    return icon && icon->Parent() ? icon->Parent()->GetInChildren<ChipsCounterView>() : nullptr;
}

} // namespace pino
