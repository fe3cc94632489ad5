/*
 * Delivers an event inside its own context first and then hands it to the shared wiring for the
 * others. DispatchHere runs the triggerables before the listeners; IsAnswered asks triggerables
 * only, here and then elsewhere.
 */
#include "wiring/EventDispatcher.h"

#include <fmt/format.h>
#include <stdexcept>

#include "base/Log.h"
#include "wiring/BaseContext.h"
#include "wiring/SharedWiring.h"

namespace pino {

void Event::ThrowWrongData(TypeKey wanted) const {
    throw std::runtime_error(fmt::format("{} carries {}, not {}", key.Name(),
                                         data ? data->type.Name() : "nothing", wanted.Name()));
}

void EventDispatcher::Dispatch(const Event& event) {
    const auto alive = context ? context->weak_from_this().lock() : nullptr; // a receiver may end the context
    DispatchHere(event);
    // Asked again after the delivery, since the end of the world sets the context's shared wiring
    // to null.
    if (alive && alive->Shared()) alive->Shared()->Relay(event, *alive);
}

bool EventDispatcher::IsAnswered(EnumValue key) const {
    if (std::ranges::any_of(triggerables, [&](const Triggerable* one) { return one->IsBound(key); })) return true;
    return context && context->Shared() && context->Shared()->IsAnsweredElsewhere(key, *context);
}

void EventDispatcher::DispatchHere(const Event& event, bool toCommandsOnly) {
    // By index: a triggerable added during a Trigger may move the vector's storage, which would
    // invalidate iterators.
    for (std::size_t i = 0; i < triggerables.size(); ++i) triggerables[i]->Trigger(event);
    const auto found = listeners.find(event.Key());
    if (found == listeners.end()) return;
    found->second.Visit([&](const Listener& listener) {
        if (toCommandsOnly && !listener.KeepsReceiver()) return;
        try {
            listener(event);
        } catch (...) {
            // The bare throw raises the caught exception again inside Guarded, so one failing
            // listener doesn't stop the next.
            Guarded("listener of " + event.Key().Name(), [] { throw; });
        }
    });
}

} // namespace pino
