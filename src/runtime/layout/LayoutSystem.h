#pragma once
#include "runtime/World.h"

namespace pino {

// Components that set rectangles implement this. They need not call anything: they are asked whenever
// something that they depend on changed.
class ILayoutController {
public:
    virtual void FitSelf() {}         // its own object's size; the parent has done its part
    virtual void ArrangeChildren() {} // at the size that its object has by now

protected:
    ~ILayoutController() = default;
};

// Lays out what is dirty, from the top down, when the world settles.
class LayoutSystem : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase phase) override;
    bool HasWorked() override { return hasWorked; }

    // For who needs the sizes at once, before the world settles: the branch with all it depends on, or everything.
    void LayOutNow(SceneObject& branch);
    void LayOutNow();

    // Fits an object early, for a parent that needs its size.
    static void FitSelf(const SceneObject& object);
    // Differs whenever measured sizes may be outdated: each pass has its own number. None outside of a pass.
    std::uint32_t Pass() const { return isLayingOut ? pass : 0; }
    static bool IsDirty(const SceneObject& object) { return object.isLayoutDirty; }

private:
    bool LayOutRoots();
    static bool NeedsVisit(const SceneObject& object);
    static void Visit(SceneObject& object);

    std::uint32_t pass = 0;
    bool isLayingOut = false, hasWorked = false;
};

} // namespace pino
