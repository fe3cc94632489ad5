#pragma once
#include <optional>

#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// Gives its object one rectangle on screens that are higher than wide, and another one on all others; desktops may have
// one of their own.
class RectByOrientation : public Component {
public:
    RectSettings portrait, landscape;
    std::optional<RectSettings> desktop;

    void OnShown() override;
    void OnHidden() override;

private:
    void Apply();
};

void RegisterPlacementTypes(ComponentTypes& types);

} // namespace pino
