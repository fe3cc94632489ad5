#pragma once
#include <optional>

#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

class Screen;

// The table is laid out in one way for phones held upright, and in another for all that is wide. Windows count as wide,
// whatever their shape: they get more room above and below.
bool IsUpright(const Screen& screen);

// Keeps a window that is hardly wider than high, or less, from cutting off the sides of the table: the Camera beside it
// sees more above and below instead.
class CameraFitter : public Component {
public:
    void OnInstantiate() override;

private:
    void Fit();
    float size = 0; // as the template has it
};

// Gives its object one rectangle on phones held upright, and another one on all other screens; desktops may have one of
// their own.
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
