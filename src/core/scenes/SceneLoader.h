#pragma once
#include <functional>
#include <map>
#include <vector>

#include "core/assets/AssetIds.h"
#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "wiring/Inject.h"

namespace pino {

// Makes and removes scenes. A scene is one root object, whose component of a type derived from BaseRoot starts
// the scene's context. Who owns a scene enters that type in SceneBindings.cpp; everybody else dispatches
// AppEvent::LOAD_SCENE and UNLOAD_SCENE.
class SceneLoader : public Injectable, public Tracked {
public:
    template <class Root>
    void Add(Scenes scene) {
        makers[scene] = [](SceneObject& object) { object.AddComponent<Root>(); };
    }

    // In the next frame, one scene a frame in the order of the calls: so each finds the contexts before it. Does
    // nothing for a scene that is loaded or waits already.
    void Load(Scenes scene);
    // At once, with its context and all views.
    void Unload(Scenes scene);

    bool CanLoad(Scenes scene) const { return makers.contains(scene); }
    bool IsLoaded(Scenes scene) const { return Find(scene) != nullptr; }
    bool IsLoading() const { return !waiting.empty(); }
    SceneObject* Find(Scenes scene) const; // its root

private:
    static Routine LoadNext(Ref<SceneLoader> self);

    Inject<World> world{this};
    std::map<Scenes, std::function<void(SceneObject&)>> makers;
    std::map<Scenes, Ref<SceneObject>> loaded;
    std::vector<Scenes> waiting;
    RoutineHandle loading;
};

} // namespace pino
