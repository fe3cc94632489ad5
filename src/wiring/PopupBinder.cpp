/*
 * Maps an event to popup templates and opens them through the function that the shared wiring
 * holds. Bind fills the map, one binding per event, and Trigger reads it.
 */
#include "wiring/PopupBinder.h"

#include <stdexcept>

#include "base/Log.h"
#include "wiring/BaseContext.h"
#include "wiring/SharedWiring.h"

namespace pino {

PopupBinding& PopupBinder::Bind(EnumValue key, std::source_location place) {
    const auto [binding, isNew] = bindings.try_emplace(key);
    if (!isNew) ThrowBoundTwice(key.Name(), binding->second.place, place);
    binding->second.place = place;
    return binding->second;
}

void PopupBinder::Trigger(const Event& event) {
    const auto found = bindings.find(event.Key());
    if (found == bindings.end()) return;
    // Works on a copy, as opening a popup may run code that changes the bindings. Each template
    // has its own try, so one that fails doesn't keep back the next.
    for (const EnumValue id : std::vector(found->second.templates)) {
        try {
            if (!context.Shared() || !context.Shared()->openPopup)
                throw std::runtime_error("no templates are known");
            context.Shared()->openPopup(id);
        } catch (...) {
            Guarded(id.Name() + " at " + event.Key().Name(), [] { throw; });
        }
    }
}

} // namespace pino
