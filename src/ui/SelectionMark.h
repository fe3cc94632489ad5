#pragma once
#include "runtime/World.h"

namespace pino {

// Shows where the arrow keys and Tab have led the player: a frame around the element, "elements/Selection".
class SelectionMark : public WorldSystem, public Tracked {
public:
    explicit SelectionMark(World& aWorld);
    void OnPhase(Phase) override {}

private:
    void Show(SceneObject* selected);
    Ref<SceneObject> frame;
};

} // namespace pino
