/*
 * Joins the scene lists into one to show, and opens a scene by name: a new root object gets a
 * Stage with the scene's script, which then runs by itself. The template scenes are in the joined
 * list only, so opening one of them here yields nullptr.
 */
#include "devtools/scenes/Scene.h"

#include "devtools/scenes/Gallery.h"
#include "devtools/scenes/ProofScreen.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino::devtools {

std::vector<Scene> AllScenes() {
    static constexpr Scene templateScenes[] = {
        {"proof_desktop", "a form, flying cards and a list of ten thousand rows"},
        {"proof_mobile", "the same for phones"},
    };
    std::vector<Scene> all;
    for (const std::span<const Scene> scenes :
         {TableScenes(), DialogScenes(), LobbyScenes(), std::span<const Scene>(templateScenes)})
        all.insert(all.end(), scenes.begin(), scenes.end());
    return all;
}

SceneObject* OpenScene(World& world, std::string_view name) {
    using enum Stage::Place;
    for (const auto& [scenes, place] :
         {std::pair(TableScenes(), TABLE), std::pair(DialogScenes(), TABLE), std::pair(LobbyScenes(), LOBBY)}) {
        // Compares text, not pointers, since the name is a string_view; on equal names the table's
        // scenes win, then the dialogs.
        const auto scene = std::ranges::find(scenes, name, &Scene::name);
        if (scene == scenes.end()) continue;
        SceneObject& root = world.CreateRoot(place == LOBBY ? "LobbyRoot" : "GameRoot");
        root.AddComponent<Stage>(place, scene->script);
        return &root;
    }
    return nullptr;
}

void RegisterSceneTypes(ComponentTypes& types) {
    types.Register<Gallery>("Gallery");
    types.Register<ProofScreen>("ProofScreen");
}

} // namespace pino::devtools
