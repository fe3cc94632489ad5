/*
 * Walks the objects from each root downwards and joins the names that begin with POPUP_, each
 * after a space; an object that is not running hides everything beneath it.
 */
#pragma once
#include <string>

#include "runtime/World.h"

namespace pino {

// What a slow frame was showing.
inline std::string OpenPopups(const World& world) {
    std::string names;
    const auto visit = [&](const auto& self, const SceneObject& object) -> void {
        if (!object.IsRunning()) return;
        if (object.Name().starts_with("POPUP_")) names += " " + object.Name();
        object.VisitChildren([&](const SceneObject& child) { self(self, child); });
    };
    for (const auto& root : world.Roots()) visit(visit, *root);
    return names;
}

} // namespace pino
