#pragma once
#include <map>
#include <string>

#include "devtools/scenes/Stage.h"
#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino::devtools {

// What happens on a stage. It ends with the stage.
using Script = Routine (*)(Stage&);
using Scripts = std::map<std::string, Script, std::less<>>;

const Scripts& TableScripts(); // on a table
const Scripts& LobbyScripts(); // in the lobby

// Opens a stage behind the template and runs the script of this name on it.
class Scene : public Component {
public:
    std::string script;
    void OnInstantiate() override;
    void OnFirstShown() override;
    void OnDestroyed() override;

private:
    Ref<SceneObject> root;
    Script play = nullptr;
};

void RegisterSceneTypes(ComponentTypes& types);

} // namespace pino::devtools
