/*
 * Ties a component to its scene object: its world, running state and routines are reached through
 * the object pointer, which must be set before these calls.
 */
#include "runtime/Component.h"

#include "runtime/World.h"

namespace pino {

Component::~Component() {
    if (object) GetWorld().Forget(*this);
}

World& Component::GetWorld() const {
    return object->GetWorld();
}

void Component::SetEnabled(bool enabled) {
    if (isEnabled == enabled) return;
    isEnabled = enabled;
    object->MarkChanged();
    object->MarkLayout();
    OnEnabledChanged();
}

bool Component::IsRunning() const {
    return isEnabled && !isRemoved && object->IsRunning();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    // A disabled component may still start routines; a removed one, or one whose object is not
    // running, gets an empty handle.
    if (isRemoved || !object->IsRunning()) return {};
    return GetWorld().Routines().Start(std::move(routine), this);
}

void Component::StopRoutine(RoutineHandle handle) {
    GetWorld().Routines().Stop(handle);
}
void Component::StopRoutines() {
    GetWorld().Routines().StopAll(this);
}

} // namespace pino
