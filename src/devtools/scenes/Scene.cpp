#include "devtools/scenes/Scene.h"

#include "runtime/SceneObject.h"

namespace pino::devtools {

std::span<const Scene> WidgetScenes() {
    static constexpr Scene scenes[] = {
        {"gallery", "every widget, a page for each kind"},
        {"proof_desktop", "a form, flying cards and a list of ten thousand rows"},
        {"proof_mobile", "the same for phones"},
    };
    return scenes;
}

std::vector<Scene> AllScenes() {
    std::vector<Scene> all;
    for (const auto scenes : {TableScenes(), DialogScenes(), LobbyScenes(), WidgetScenes()}) all.insert(all.end(), scenes.begin(), scenes.end());
    return all;
}

SceneObject* OpenScene(World& world, std::string_view name) {
    for (const auto scenes : {TableScenes(), DialogScenes(), LobbyScenes()})
        for (const Scene& scene : scenes) {
            if (scene.name != name) continue;
            const bool isLobby = scenes.data() == LobbyScenes().data();
            SceneObject& root = world.CreateRoot(isLobby ? "LobbyRoot" : "GameRoot");
            root.AddComponent<Stage>(isLobby ? Stage::Place::LOBBY : Stage::Place::TABLE, scene.script);
            return &root;
        }
    return nullptr;
}

} // namespace pino::devtools
