#pragma once
#include "base/Ref.h"
#include "runtime/Routine.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class BaseView;
class SceneObject;

// What all mediators have in common. They belong to their view and live as long. In this order:
// OnInstantiate, its members are filled, OnInjected, UpdateListeners(true), OnRegister; at the end
// UpdateListeners(false), OnRemove. Popups are announced before OnRegister and leave after OnRemove.
class MediatorBase : public Tracked, public Injectable {
public:
    MediatorBase();
    virtual ~MediatorBase();
    virtual void OnInstantiate() {}
    virtual void OnRegister() {}
    virtual void OnRemove() {}
    virtual void UpdateListeners(bool toAdd) { (void)toAdd; }

    SceneObject& Object() const; // the view's
    // Belongs to the view: ends when that is hidden or destroyed.
    RoutineHandle StartRoutine(Routine routine);

protected:
    Inject<EventDispatcher> dispatcher{this};

private:
    friend BaseContext;
    friend BaseView;
    // For bases, so that nobody has to call them.
    virtual void OnJoined() {}
    virtual void OnLeft() {}
    BaseView* baseView = nullptr;
};

// Stands between one view and the rest: hears the view's signals and the events, and dispatches events in turn.
template <class View>
class BaseMediator : public MediatorBase {
public:
    View* view = nullptr;
};

} // namespace pino
