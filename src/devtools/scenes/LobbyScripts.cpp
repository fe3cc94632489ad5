#include "devtools/scenes/Scene.h"

namespace pino::devtools {

const Scripts& LobbyScripts() {
    static const Scripts scripts{};
    return scripts;
}

} // namespace pino::devtools
