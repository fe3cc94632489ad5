#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "devtools/scenes/Stage.h"

namespace pino {
class ComponentTypes;
}

namespace pino::devtools {

// What a developer opens to see one thing at work: ./play --scene trick. With --developer the console's "restart" opens it
// anew. Another one is a function and its line in one of the lists, at the end of the files that define them.
struct Scene {
    const char* name;
    const char* about;       // what is to be seen or pressed
    Stage::Script script = nullptr; // none: the template test/NAME is all
};

std::span<const Scene> TableScenes();
std::span<const Scene> DialogScenes(); // of the table
std::span<const Scene> LobbyScenes();

std::vector<Scene> AllScenes();
// None when no script has this name.
SceneObject* OpenScene(World& world, std::string_view name);

void RegisterSceneTypes(ComponentTypes& types);

} // namespace pino::devtools
