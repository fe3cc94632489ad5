#include "devtools/scenes/Scene.h"

#include "runtime/draw/Canvas.h"

namespace pino::devtools {

void Scene::OnInstantiate() {
    const bool isTable = TableScripts().contains(script);
    const Scripts& scripts = isTable ? TableScripts() : LobbyScripts();
    const auto found = scripts.find(script);
    if (found == scripts.end()) throw std::invalid_argument("there is no script \"" + script + "\"");
    play = found->second;
    // The template's own buttons stand before the stage, and what shows it has laid a felt behind them.
    if (auto* canvas = Object().GetInParents<Canvas>()) {
        canvas->SetLayer(Layer::POPUP);
        if (SceneObject* felt = canvas->Object().FindDeepChild("Background")) felt->SetActive(false);
    }
    root = &GetWorld().CreateRoot(isTable ? "GameRoot" : "LobbyRoot");
    root->AddComponent<Stage>(isTable ? Stage::Place::TABLE : Stage::Place::LOBBY);
}

void Scene::OnFirstShown() {
    auto& stage = root->Require<Stage>();
    stage.StartRoutine(play(stage));
}

void Scene::OnDestroyed() {
    if (root) root->Destroy();
}

void RegisterSceneTypes(ComponentTypes& types) { types.Register<Scene>("Scene").Attribute("script", &Scene::script); }

} // namespace pino::devtools
