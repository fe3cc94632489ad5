/*
 * Connects the contexts of a world: finds the one responsible for an object, passes shared events
 * between them and takes them down at the end. Contexts are held weakly, so each use locks them
 * first and skips those that are gone.
 */
#include "wiring/SharedWiring.h"

#include "wiring/BaseContext.h"

namespace pino {

// Commands and contexts hold each other while something waits, so the end has to be made here.
void SharedWiring::OnWorldEnds() {
    // Exchanged out first, so that destructors which reach back here meet an empty list instead of
    // one being cleared.
    std::exchange(heldCommands.commands, {}).clear();
    const auto joined = std::exchange(contexts, {});
    // In reverse, so that a context ends before those that joined ahead of it.
    for (auto context = joined.rbegin(); context != joined.rend(); ++context) {
        const auto alive = context->lock();
        if (!alive) continue;
        alive->Destroy();
        alive->Clear();
        alive->shared = nullptr;
    }
    std::exchange(bindings, {}).clear();
}

std::shared_ptr<BaseContext> SharedWiring::FindContext(const SceneObject& object) const {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto* root = above->Get<BaseRoot>();
        if (root && root->Context()) return root->Context();
    }
    for (const auto& context : contexts)
        if (const auto first = context.lock(); first && !first->IsDestroyed()) return first;
    return nullptr;
}

bool SharedWiring::IsShared(EnumValue key) const {
    const auto found = sharedEnumerations.find(key.Type());
    // A count, not a flag: with two requests and one withdrawn, 1 is left and the events stay
    // shared.
    return found != sharedEnumerations.end() && found->second > 0;
}

bool SharedWiring::IsAnsweredElsewhere(EnumValue key, const BaseContext& from) const {
    return IsShared(key) && std::ranges::any_of(contexts, [&](const auto& joined) {
               const auto context = joined.lock();
               return context && context.get() != &from && !context->IsDestroyed() &&
                      (context->commandBinder.IsBound(key) || context->popupBinder.IsBound(key));
           });
}

void SharedWiring::Relay(const Event& event, const BaseContext& from) {
    if (!IsShared(event.Key())) return;
    // A copy, because a receiver may start a context, and Join changes the vector.
    const auto targets = contexts;
    for (const auto& target : targets) {
        const auto context = target.lock();
        // A destroyed context hears no more, but for the commands that it still lives for.
        if (context && context.get() != &from)
            context->dispatcher.DispatchHere(event, context->IsDestroyed());
    }
}

} // namespace pino
