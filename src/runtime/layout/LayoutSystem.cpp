/*
 * Walks the dirty parts of the scene from the top down and lets controllers fit their objects,
 * then arrange the children. An object comes before its children because its size is the room they
 * get. Dirty flags guide the walk, and what is marked again on the way waits for another round.
 * The SETTLE phase does one round, LayOutNow up to mostRounds.
 */
#include "runtime/layout/LayoutSystem.h"

namespace pino {

namespace {

constexpr int mostRounds = 5; // a fitted size may change what was arranged above it

template <class F>
void ForControllers(const SceneObject& object, F call) {
    for (const auto& component : object.Components())
        if (ILayoutController* controller = component->InLayout().controller)
            if (component->IsEnabled() && !component->IsRemoved()) call(*controller);
}

} // namespace

void LayoutSystem::OnPhase(Phase phase) {
    if (phase == Phase::SETTLE) hasWorked = LayOutRoots();
}

// Hidden branches keep their flags and are laid out once they are shown.
bool LayoutSystem::NeedsVisit(const SceneObject& object) {
    return (object.isLayoutDirty || object.isLayoutDirtyBelow) && object.isActive && !object.isDestroyed;
}

bool LayoutSystem::LayOutRoots() {
    bool anyDirty = false;
    for (const auto& root : world.Roots()) {
        if (!NeedsVisit(*root)) continue;
        // Counted once for all roots, and only if there is work, so that answers measured in this
        // round are shared.
        if (!anyDirty) ++pass;
        anyDirty = isLayingOut = true;
        Visit(*root);
    }
    isLayingOut = false;
    return anyDirty;
}

void LayoutSystem::LayOutNow() {
    // Stops early when nothing is dirty; the limit ends layouts that keep changing each other.
    for (int round = 0; round < mostRounds && LayOutRoots(); ++round) {
    }
}

void LayoutSystem::LayOutNow(SceneObject& branch) {
    for (int round = 0; round < mostRounds; ++round) {
        // Its size may depend on all that is above, up to what is hidden.
        SceneObject* top = &branch;
        while (top->parent && top->parent->isActive) top = top->parent;
        if (!top->isLayoutDirty && !top->isLayoutDirtyBelow) return;
        ++pass;
        isLayingOut = true;
        Visit(*top);
        isLayingOut = false;
    }
}

void LayoutSystem::FitSelf(const SceneObject& object) {
    // Groups call this too, ahead of the child's own visit, so a clean object must cost nothing.
    if (object.isArranging && object.isLayoutDirty)
        ForControllers(object, [](ILayoutController& c) { c.FitSelf(); });
}

void LayoutSystem::Visit(SceneObject& object) {
    if (object.isLayoutDirty && object.isArranging) {
        FitSelf(object);
        ForControllers(object, [](ILayoutController& c) { c.ArrangeChildren(); });
    }
    // Set meanwhile: whatever changes below finds the way up already marked.
    object.isLayoutDirty = false;
    // Marks made on this object during the visit survive and lead to another round.
    object.isLayoutDirtyBelow = true;
    bool anyLeft = false;
    for (const auto& child : object.children) {
        if (!NeedsVisit(*child)) continue;
        Visit(*child);
        // A child that is still dirty keeps its ancestors marked, or the next round would not find
        // it.
        anyLeft |= child->isLayoutDirty || child->isLayoutDirtyBelow;
    }
    object.isLayoutDirtyBelow = anyLeft;
}

} // namespace pino
