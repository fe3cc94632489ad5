/*
 * Joins views to their context when they register and undoes it when they go. OnRegister hands the
 * view to its context's Register; OnUnregister does its work only once, lets the mediators leave
 * before the view's own listeners go, and keeps their objects in place until the view is
 * destroyed.
 */
#include "wiring/BaseView.h"

#include "base/Log.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"
#include "wiring/SharedWiring.h"

namespace pino {

// --- Views

BaseView::BaseView() = default;
// Here because the header only declares MediatorBase, which unique_ptr must know in full to
// delete.
BaseView::~BaseView() = default;

void BaseView::OnRegister() {
    if (registration.context) return; // it was there when its context started
    if (const auto found = GetWorld().System<SharedWiring>().FindContext(Object())) found->Register(*this);
}

void BaseView::OnUnregister() {
    if (!std::exchange(registration.isDone, false)) return;
    const std::string name = NameOf(typeid(*this));
    for (std::size_t i = 0; i < registration.mediators.size(); ++i) {
        MediatorBase& mediator = *registration.mediators[i];
        Guarded("mediator of " + name, [&] { mediator.UpdateListeners(false); });
        Guarded("mediator of " + name, [&] { mediator.OnRemove(); });
        Guarded("mediator of " + name, [&] { mediator.OnLeft(); });
        mediator.EndLife();
    }
    Guarded(name, [&] { UpdateListeners(false); });
}

// --- Mediators

MediatorBase::MediatorBase() = default;
MediatorBase::~MediatorBase() = default;

SceneObject& MediatorBase::Object() const {
    return baseView->Object();
}

RoutineHandle MediatorBase::StartRoutine(Routine routine) {
    return baseView->StartRoutine(std::move(routine));
}

// --- Roots

BaseRoot::BaseRoot() = default;
BaseRoot::~BaseRoot() {
    // Covers a root that goes without OnUnregister; after one, Destroy returns at once.
    if (ownContext) ownContext->Destroy();
}

void BaseRoot::OnUnregister() {
    if (ownContext) ownContext->Destroy();
}

} // namespace pino
