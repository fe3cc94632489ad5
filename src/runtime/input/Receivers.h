#pragma once
#include <vector>

#include "base/Log.h"
#include "runtime/SceneObject.h"

namespace pino {

// Decides whether a press on its object, or on anything that lies there, is meant for it: no other component hears of one
// that is not. What was not there yet at the first half of a double click, however slow, is not meant by the second.
struct IPressGuard {
    virtual bool TakesPresses(double firstHalf) const = 0; // when that was; INFINITY if there was none
};

// The components that an event goes to, held weakly: each may destroy or hide the others.
using Receivers = std::vector<Ref<Component>>;

template <class Handler>
Receivers ReceiversOn(const SceneObject& object) {
    Receivers found;
    for (const auto& component : object.Components())
        if (component->IsRunning() && dynamic_cast<Handler*>(component.get()))
            found.emplace_back(component.get());
    return found;
}

// The object itself or the nearest one above that handles the kind.
template <class Handler>
SceneObject* NearestHandler(SceneObject* object) {
    while (object && ReceiversOn<Handler>(*object).empty()) object = object->Parent();
    return object;
}

template <class Handler, class Call>
void Tell(const Receivers& receivers, Call call) {
    for (const auto& receiver : receivers)
        if (receiver && receiver->IsRunning())
            Guarded("input handler", [&] { call(dynamic_cast<Handler&>(*receiver)); });
}

// The end of something: also to those that were hidden or disabled since it began.
template <class Handler, class Call>
void TellEnd(SceneObject* object, Call call) {
    if (!object || object->IsDying()) return;
    Receivers all;
    for (const auto& component : object->Components())
        if (dynamic_cast<Handler*>(component.get())) all.emplace_back(component.get());
    for (const auto& receiver : all)
        if (receiver) Guarded("input handler", [&] { call(dynamic_cast<Handler&>(*receiver)); });
}

} // namespace pino
