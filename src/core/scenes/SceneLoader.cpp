/*
 * Builds scenes from their makers and takes them down again. Load only queues a scene; one
 * routine, LoadNext, works off the queue in order, with a frame before each build.
 */
#include "core/scenes/SceneLoader.h"

#include "base/Log.h"
#include "wiring/TypeKey.h"

namespace pino {

SceneObject* SceneLoader::Find(Scenes scene) const {
    const auto found = loaded.find(scene);
    return found == loaded.end() ? nullptr : found->second.Get();
}

void SceneLoader::Load(Scenes scene) {
    if (!CanLoad(scene)) {
        log::Error("nobody makes {}", EnumValue(scene).Name());
        return;
    }
    if (IsLoaded(scene) || std::find(waiting.begin(), waiting.end(), scene) != waiting.end()) return;
    waiting.push_back(scene);
    if (!RoutineRunner::IsRunning(loading)) loading = world->Routines().Start(LoadNext(this));
}

Routine SceneLoader::LoadNext(Ref<SceneLoader> self) {
    while (self && !self->waiting.empty()) {
        co_await NextFrame();
        // During that frame the loader may have gone, or Unload may have emptied the queue.
        if (!self || self->waiting.empty()) co_return;
        const Scenes scene = self->waiting.front();
        // Taken out before the build, so a scene that fails is not tried again in the next round.
        self->waiting.erase(self->waiting.begin());
        const std::string name = EnumValue(scene).Name();
        Guarded(name, [&] {
            self->loaded[scene] = &self->world->Build(nullptr, name, self->makers[scene]);
        });
    }
}

void SceneLoader::Unload(Scenes scene) {
    std::erase(waiting, scene);
    SceneObject* root = Find(scene);
    if (!root) return;
    // Forgotten first, so Find no longer returns the scene while its objects are being destroyed.
    loaded.erase(scene);
    root->DestroyNow();
}

} // namespace pino
