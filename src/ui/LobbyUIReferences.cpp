#include "ui/LobbyUIReferences.h"

#include "ui/ChipsCounterView.h"

namespace pino {

SceneObject* LobbyUIReferences::Find(const std::string& name) const {
    const auto found = places.find(name);
    return found == places.end() ? nullptr : found->second.Get();
}

ChipsCounterView* LobbyUIReferences::ChipsButton() const {
    const SceneObject* icon = Find("chipsButton");
    return icon && icon->Parent() ? icon->Parent()->GetInChildren<ChipsCounterView>() : nullptr;
}

} // namespace pino
