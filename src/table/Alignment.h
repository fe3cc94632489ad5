#pragma once
#include <optional>

#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// Keeps an object of the table at the same part of the screen, whatever its size: `pos` goes from 0 to 1 across what the
// camera sees, `offset` is added in world units. Both may differ by orientation, and so may the size.
class Alignment : public Component {
public:
    struct Setting {
        Vec2 pos{0.5f, 0.5f};
        float scale = 1;
        Vec2 offset;
    };
    Setting portrait, landscape;
    Vec3 offset; // on top of the setting's: for whoever moves the object about

    void OnInstantiate() override { Place(); }
    void OnFrame() override { Place(); }

private:
    void Place();
};

void RegisterAlignmentTypes(ComponentTypes& types);

} // namespace pino
