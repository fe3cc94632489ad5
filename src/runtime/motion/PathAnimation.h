#pragma once
#include <string>
#include <vector>

#include "runtime/Component.h"

namespace pino {

// Keeps its object on a way through other objects of the same parent, by one number: 0 at the first, 1 at the last, and
// each stretch takes the same part of it. Animations move the property `path`.
class PathAnimation : public Component {
public:
    void SetSpots(std::vector<SceneObject*> newSpots);
    void SetNames(const std::string& names) { spotNames = names; } // of the siblings, with spaces between them
    float Position() const { return position; }
    void SetPosition(float newPosition);

    void OnInstantiate() override;

private:
    std::string spotNames;
    std::vector<Ref<SceneObject>> spots;
    float position = 0;
};

} // namespace pino
