#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Clock.h"
#include "base/MainQueue.h"
#include "base/Random.h"
#include "runtime/Routine.h"
#include "runtime/SceneObject.h"

namespace pino {

// The steps of a frame, in this order. SETTLE comes after TWEENS and again after the end-of-frame waiters; it
// repeats until nothing is left to do.
enum class Phase { INPUT, TWEENS, SETTLE, DRAW };

// A part of the runtime that works on the whole world: tweens, layout, input, drawing. World::System<S>() makes it.
class WorldSystem {
public:
    explicit WorldSystem(World& aWorld) : world(aWorld) {}
    virtual ~WorldSystem() = default;
    virtual void OnPhase(Phase phase) = 0;
    // In SETTLE: whether there was something to do, so that the world settles once more.
    virtual bool HasWorked() { return false; }
    // When it will do something by itself, in frame time: the program sleeps until then.
    virtual double NextTime() const { return std::numeric_limits<double>::infinity(); }
    // All scenes are gone; the other systems still work.
    virtual void OnWorldEnds() {}

    static std::size_t NewKind(); // a number for each type

protected:
    World& world;
};

// All scenes, and the frame that drives them.
class World {
public:
    explicit World(Clock& clock, std::uint64_t seed = 1);
    ~World();

    SceneObject& CreateRoot(std::string name);
    // Runs `fill` on a new branch whose hooks wait until it is complete: how templates are made.
    template <class F>
    SceneObject& Build(SceneObject* parent, std::string name, F fill);
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots; }
    // Among all objects of all scenes, hidden ones included.
    SceneObject* Find(std::string_view name) const;

    // One frame. The clock was moved before.
    void RunFrame();
    // How many seconds nothing will happen by itself. Conditions that routines wait for are not known beforehand.
    double Rest() const;
    // Registers what is new, removes what was destroyed and lays out, without a frame.
    void Settle();

    template <class S>
    S& System();

    // Counts everything that can change a picture; drawing rests while it stands still.
    std::uint64_t Changes() const { return changes; }
    void MarkChanged() { ++changes; }
    // How often objects or components were freed: pointers kept from before may be stale.
    std::uint64_t Removals() const { return removals; }
    // Changes bear the number of the picture in which they will first be seen, so that whoever draws finds them without
    // looking at everything. SceneObject::MarkChanged notes it.
    std::uint32_t PictureNumber() const { return pictureNumber; }
    void StartNextPicture() { ++pictureNumber; }

    Clock& GetClock() { return clock; }
    Random& GetRandom() { return random; }
    MainQueue& Queue() { return queue; }
    RoutineRunner& Routines() { return routines; }

private:
    friend SceneObject;
    friend Component;
    struct HookList {
        std::vector<Component*> components; // gaps where one was destroyed
        std::vector<Component*> added;      // their first call comes in the next frame
    };
    struct RectHook {
        Component* component;
        Vec2 told; // the size it knows
    };

    SceneObject& Insert(SceneObject* parent, std::unique_ptr<SceneObject> object);
    void FinishBuild(SceneObject& root);
    void Instantiate(SceneObject& object);
    void Watch(Component& component, std::uint8_t hooks);
    void Forget(Component& component);
    void RunHooks(HookList& list, void (Component::*hook)());
    void ShowFirst(Component& component);
    bool SettleOnce();
    bool TellSizes();
    void Remove(SceneObject& object);
    void Remove(Component& component);

    Clock& clock;
    Random random;
    MainQueue queue;
    RoutineRunner routines;
    std::vector<std::unique_ptr<SceneObject>> roots;
    HookList frameHooks, lateHooks;
    std::vector<RectHook> rectHooks;
    bool areSizesDirty = false, isSettling = false;
    std::uint64_t changes = 0, removals = 0;
    std::uint32_t pictureNumber = 1;
    std::vector<Ref<Component>> toRegister, toFirstShow;
    std::vector<Ref<SceneObject>> toDestroy;
    std::vector<Ref<Component>> toRemove;
    std::vector<std::pair<double, Ref<SceneObject>>> destroyLater;
    // Destroyed, but perhaps still on the stack of a caller: freed when the world settles.
    std::vector<std::unique_ptr<SceneObject>> graveyard;
    std::vector<std::unique_ptr<Component>> removedComponents;
    std::vector<std::unique_ptr<WorldSystem>> systems;
    std::vector<WorldSystem*> systemsByKind; // at the number of their type
};

template <class F>
SceneObject& World::Build(SceneObject* parent, std::string name, F fill) {
    std::unique_ptr<SceneObject> made(new SceneObject(*this, std::move(name)));
    made->isBuilding = true;
    fill(*made); // when this throws, the branch is gone and no hook has run
    SceneObject& object = Insert(parent, std::move(made));
    FinishBuild(object);
    return object;
}

template <class S>
S& World::System() {
    static const std::size_t kind = WorldSystem::NewKind();
    if (kind >= systemsByKind.size()) systemsByKind.resize(kind + 1);
    if (!systemsByKind[kind]) {
        auto made = std::make_unique<S>(*this); // which may make others
        systemsByKind[kind] = made.get();
        systems.push_back(std::move(made));
    }
    return static_cast<S&>(*systemsByKind[kind]);
}

} // namespace pino
