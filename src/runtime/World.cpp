/*
 * Drives all scenes through their frames and keeps the changes to them in order. New and destroyed
 * things wait in lists, and Settle works these off in rounds: freeing first, then registering,
 * first showing, laying out and telling sizes, until a round finds nothing to do. RunFrame takes
 * in the waiting hooks, runs input, routines, per-frame hooks and tweens, and settles both before
 * and after the end-of-frame waiters, so that DRAW comes after the last settling.
 */
#include "runtime/World.h"

#include <atomic>

#include "base/Log.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

World::World(Clock& aClock, std::uint64_t seed) : clock(aClock), random(seed), routines(aClock) {
    System<LayoutSystem>();
}

// DestroyNow has to take its root out of roots, or the loop would not end. The systems hear of the
// end only after the last object is freed, while all of them still exist.
World::~World() {
    while (!roots.empty()) roots.back()->DestroyNow();
    graveyard.clear();
    removedComponents.clear();
    for (std::size_t i = 0; i < systems.size(); ++i) systems[i]->OnWorldEnds();
}

std::size_t WorldSystem::NewKind() {
    // Shared by all worlds, so a type has the same number in each. A request for number 3 makes a
    // shorter systemsByKind four long; types that were not asked for stay null there.
    static std::atomic<std::size_t> count = 0;
    return count++;
}

// --- Making objects

SceneObject& World::Insert(SceneObject* parent, std::unique_ptr<SceneObject> made) {
    SceneObject& object = *made;
    object.parent = parent;
    object.branchChangedIn = 0; // what happened before, its parents do not know
    object.Siblings().push_back(std::move(made));
    object.Invalidate(true);
    object.MarkParentLayout();
    object.UpdateDying();
    if (!object.IsBuilding()) object.UpdateShown();
    return object;
}

SceneObject& World::CreateRoot(std::string name) {
    return Insert(nullptr, std::unique_ptr<SceneObject>(new SceneObject(*this, std::move(name))));
}

void World::FinishBuild(SceneObject& root) {
    root.isBuilding = false;
    if (root.IsBuilding()) return; // a template inside another: the outer one finishes both
    Instantiate(root);
    root.UpdateShown();
}

void World::Instantiate(SceneObject& object) {
    for (SceneObject* child : object.Children()) Instantiate(*child);
    // By index, since OnInstantiate may add components and move the list. The flag is set before
    // the call, so that none is instantiated twice.
    for (std::size_t i = 0; i < object.components.size(); ++i) {
        Component& component = *object.components[i];
        if (component.isInstantiated) continue;
        component.isInstantiated = true;
        const bool isShownAlready = object.isShown; // by one that came before it: a popup puts itself on the screen
        component.OnInstantiate();
        toRegister.push_back(&component);
        // ShowFirst passes over what is not instantiated yet, so a component behind the one that
        // showed the object has missed its turn and gets it here.
        if (isShownAlready && object.isShown) ShowFirst(component);
    }
}

SceneObject* World::Find(std::string_view name) const {
    for (const auto& root : roots) {
        if (root->isDestroyed) continue;
        if (root->name == name) return root.get();
        if (SceneObject* found = root->FindDeepChild(name)) return found;
    }
    return nullptr;
}

// --- Hooks

void World::Watch(Component& component, std::uint8_t hooks) {
    component.hooks = hooks;
    if (hooks & HOOK_FRAME) frameHooks.added.push_back(&component);
    if (hooks & HOOK_LATE_FRAME) lateHooks.added.push_back(&component);
    if (hooks & HOOK_RECT_CHANGED) {
        // No real size is -1 by -1, so the first TellSizes reports even a size that never changes.
        rectHooks.push_back({&component, {-1, -1}});
        areSizesDirty = true;
    }
}

void World::Forget(Component& component) {
    routines.StopAll(&component);
    // RunHooks may be walking the list by index just now. Erasing would make it skip a neighbour,
    // so a null stays until the next run clears it.
    const auto leaveGap = [&](HookList& list) {
        std::replace(list.components.begin(), list.components.end(), &component,
                     static_cast<Component*>(nullptr));
        std::erase(list.added, &component);
    };
    if (component.hooks & HOOK_FRAME) leaveGap(frameHooks);
    if (component.hooks & HOOK_LATE_FRAME) leaveGap(lateHooks);
    if (component.hooks & HOOK_RECT_CHANGED)
        std::erase_if(rectHooks, [&](const RectHook& hook) { return hook.component == &component; });
}

void World::RunHooks(HookList& list, void (Component::*hook)()) {
    std::erase(list.components, nullptr);
    const std::size_t count = list.components.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = list.components[i];
        // A hook called earlier in this loop may have left null here. Asking for wasShown keeps
        // OnFirstShown ahead of the first per-frame call.
        if (component && component->wasShown && component->IsRunning())
            Guarded("per-frame hook", [&] { (component->*hook)(); });
    }
}

void World::ShowFirst(Component& component) {
    if (!component.isInstantiated || component.isRemoved) return;
    component.OnShown();
    if (!component.wasShown) toFirstShow.push_back(&component);
}

// --- The frame

void World::RunFrame() {
    const auto runPhase = [this](Phase phase) {
        for (std::size_t i = 0; i < systems.size(); ++i) systems[i]->OnPhase(phase);
    };
    for (HookList* list : {&frameHooks, &lateHooks}) {
        list->components.insert(list->components.end(), list->added.begin(), list->added.end());
        list->added.clear();
    }
    runPhase(Phase::INPUT);
    queue.Run();
    routines.RunFrame();
    RunHooks(frameHooks, &Component::OnFrame);
    RunHooks(lateHooks, &Component::OnLateFrame);
    runPhase(Phase::TWEENS);
    // The list is taken out whole and what is not due goes back: an entry for 2.0 waits at frame
    // time 1.9 and is destroyed at 2.0.
    for (auto& [time, object] : std::exchange(destroyLater, {})) {
        if (time > clock.FrameTime())
            destroyLater.emplace_back(time, object);
        else if (object)
            object->Destroy();
    }
    Settle();
    routines.RunEndOfFrame();
    Settle();
    runPhase(Phase::DRAW);
}

double World::Rest() const {
    const double now = clock.FrameTime();
    double next = now + routines.Rest();
    // With now at 10, routines that rest 0.5 and a system due at 10.2, the result is 0.2. A time
    // already past gives 0.
    for (const auto& system : systems) next = std::min(next, system->NextTime());
    for (const auto& [time, object] : destroyLater) next = std::min(next, time);
    return std::max(next - now, 0.0);
}

void World::Settle() {
    // When a hook calls Settle, what it queued is left to the next round of the loop that is
    // already running.
    if (isSettling) return;
    isSettling = true;
    constexpr int mostRounds = 10;
    int round = 0;
    while (round < mostRounds && SettleOnce()) ++round;
    if (round == mostRounds) log::Error("the scene does not settle");
    isSettling = false;
}

bool World::SettleOnce() {
    bool hasWorked = false;
    for (const auto& object : std::exchange(toDestroy, {})) {
        if (!object) continue;
        hasWorked = true;
        Remove(*object);
    }
    for (const auto& component : std::exchange(toRemove, {})) {
        if (!component) continue;
        hasWorked = true;
        Remove(*component);
    }
    if (!graveyard.empty() || !removedComponents.empty()) ++removals;
    graveyard.clear();
    removedComponents.clear();

    for (const auto& component : std::exchange(toRegister, {})) {
        if (!component || component->isRemoved) continue;
        hasWorked = true;
        Guarded("OnRegister", [&] { component->OnRegister(); });
    }
    for (const auto& component : std::exchange(toFirstShow, {})) {
        // One that is not running drops out of the list here; wasShown stays false, so ShowFirst
        // queues it again.
        if (!component || component->wasShown || !component->Object().IsRunning()) continue;
        hasWorked = true;
        component->wasShown = true;
        Guarded("OnFirstShown", [&] { component->OnFirstShown(); });
    }
    for (std::size_t i = 0; i < systems.size(); ++i) {
        systems[i]->OnPhase(Phase::SETTLE);
        hasWorked |= systems[i]->HasWorked();
    }
    // TellSizes stands on the left because a true hasWorked before it would skip the call.
    return TellSizes() || hasWorked;
}

bool World::TellSizes() {
    if (!std::exchange(areSizesDirty, false)) return false;
    std::vector<Ref<Component>> changed;
    // Collect first, call later: OnRectChanged may add or remove hooks, which would upset this
    // loop.
    for (RectHook& hook : rectHooks) {
        const Vec2 size = hook.component->Object().Size();
        if (size == hook.told) continue;
        hook.told = size;
        changed.emplace_back(hook.component);
    }
    for (const auto& component : changed)
        if (component && !component->isRemoved) Guarded("OnRectChanged", [&] { component->OnRectChanged(); });
    return !changed.empty();
}

void World::Remove(SceneObject& object) {
    object.Hide();
    object.CallDestroyed();
    object.EndLives();
    graveyard.push_back(object.Detach());
}

void World::Remove(Component& component) {
    auto& components = component.Object().components;
    if (component.Object().isShown) Guarded("OnHidden", [&] { component.OnHidden(); });
    Guarded("OnUnregister", [&] { component.OnUnregister(); });
    Guarded("OnDestroyed", [&] { component.OnDestroyed(); });
    component.EndLife();
    // Looked up only after the hooks, which may have added or removed neighbours. Moving it out
    // before erasing its place keeps the component alive until SettleOnce clears
    // removedComponents.
    const auto found = std::find_if(components.begin(), components.end(),
                                    [&](const auto& c) { return c.get() == &component; });
    removedComponents.push_back(std::move(*found));
    components.erase(found);
}

} // namespace pino
