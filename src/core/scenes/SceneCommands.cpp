/*
 * Passes the scene in the command's data to the loader, and takes back the lobby's readiness
 * before it is unloaded.
 */
#include "core/scenes/SceneCommands.h"

#include "core/screens/ScreenModel.h"

namespace pino {

void LoadSceneCommand::Execute() {
    scenes->Load(Data<Scenes>());
}

void UnloadSceneCommand::Execute() {
    if (Data<Scenes>() == Scenes::LOBBY_SCENE) screens->isLobbyReady = false;
    scenes->Unload(Data<Scenes>());
}

} // namespace pino
