#pragma once
#include <cstdint>

#include "base/Ref.h"
#include "runtime/Routine.h"

namespace pino {

class SceneObject;
class World;
class ILayoutController;
class ILayoutElement;
class LayoutElement;

// What a component is to the layout; found out when it is added, for casting would cost more than laying out.
struct LayoutRole {
    ILayoutController* controller = nullptr;
    ILayoutElement* element = nullptr;
    const LayoutElement* written = nullptr; // wishes written by hand
};

// What a scene object can do. Hooks are overridden as needed; only overridden ones cost anything. Their
// order: OnInstantiate and OnShown inside the creating call, OnRegister and OnFirstShown when the world
// settles, then OnFrame and OnLateFrame each frame, OnHidden, OnDestroyed.
class Component : public Tracked {
public:
    virtual ~Component();

    virtual void OnInstantiate() {} // the whole branch exists; the object does not yet bear its template's name
    virtual void OnShown() {}       // each time the object becomes visible
    virtual void OnRegister() {}    // once; children before parents, also when hidden
    virtual void OnFirstShown() {}  // once, before the first frame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}   // after every OnFrame
    virtual void OnRectChanged() {} // the size of the object's rectangle changed
    virtual void OnHidden() {}      // each time the object stops being visible; its routines have not ended yet
    virtual void OnUnregister() {}  // once, right before OnDestroyed: for the base that overrides OnRegister
    virtual void OnDestroyed() {}

    SceneObject& Object() const { return *object; }
    bool IsAttached() const { return object != nullptr; } // not yet in its constructor
    World& GetWorld() const;

    // A disabled component gets no frames and no input and is not drawn; routines and other hooks go on.
    bool IsEnabled() const { return isEnabled; }
    bool IsRemoved() const { return isRemoved; } // RemoveComponent was called
    void SetEnabled(bool enabled);
    bool IsInstantiated() const { return isInstantiated; }
    const LayoutRole& InLayout() const { return layoutRole; }
    // Enabled, visible and not about to be destroyed.
    bool IsRunning() const;

    // Runs to its first wait before this returns. Ends when the object is hidden or the component destroyed.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(RoutineHandle handle);
    void StopRoutines();

protected:
    Component() = default;
    virtual void OnEnabledChanged() {}

private:
    friend class SceneObject;
    friend class World;
    SceneObject* object = nullptr;
    LayoutRole layoutRole;
    bool isEnabled = true;
    std::uint8_t hooks = 0;
    bool isInstantiated = false, wasShown = false, isRemoved = false;
};

} // namespace pino
