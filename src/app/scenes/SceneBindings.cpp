/*
 * Sets up how scenes are loaded and unloaded by event, lets each joined room reach the RoomRouter,
 * and tells the SceneLoader which root class makes which scene.
 */
#include "app/AppContext.h"
#include "app/GameContext.h"
#include "app/ServerContext.h"
#include "app/scenes/RoomRouter.h"
#include "core/scenes/SceneCommands.h"
#include "core/scenes/SceneLoader.h"
#include "events/AppEvent.h"
#include "lobby/LobbyContext.h"
#include "login/LoginContext.h"
#include "protocol/GameMessages.h"

namespace pino {

void AppContext::MapScenes() {
    // Shared across contexts, as is the RoomModel, so that all see the same loaded scenes and
    // rooms.
    Bind<SceneLoader>().ToSingleton().CrossContext();
    Bind<RoomModel>().ToSingleton().CrossContext();
    commandBinder.Bind(AppEvent::LOAD_SCENE).To<LoadSceneCommand>();
    commandBinder.Bind(AppEvent::UNLOAD_SCENE).To<UnloadSceneCommand>();
    Bind<RoomRouter>().ToSingleton();
    commandBinder.Bind(SocketEvent::ROOM_JOIN).To<RoomJoinedCommand>();

    // Who makes which scene.
    const auto scenes = GetInstance<SceneLoader>();
    // Needs the binding above, as GetInstance fetches that singleton.
    scenes->Add<GameRoot>(Scenes::GAME_SCENE);
    scenes->Add<LobbyRoot>(Scenes::LOBBY_SCENE);
    scenes->Add<LoginRoot>(Scenes::LOGIN_SCENE);
    scenes->Add<ServerRoot>(Scenes::SERVER_SCENE);
}

} // namespace pino
