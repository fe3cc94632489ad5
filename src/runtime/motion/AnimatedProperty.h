#pragma once
#include <string_view>

namespace pino {

class SceneObject;

// One number of an object that animations can change, by its name in templates: x, y, z (of a rectangle: the
// anchored position), rotation, rotation-x, rotation-y, scale, scale-x, scale-y, width, height, alpha (of the
// object's Group, else of its Graphic), active (from 0.5 on it is shown), frame (of its SpriteSequence) and path (of its
// PathAnimation).
struct AnimatedProperty {
    std::string_view name;
    float (*get)(const SceneObject&);
    void (*set)(SceneObject&, float);

    static const AnimatedProperty* Find(std::string_view name);
};

} // namespace pino
