#pragma once

namespace pino {

// The parts of the client that are loaded and unloaded as a whole, side by side.
enum class Scenes {
    NONE,
    LOADING_SCENE,
    APP_SCENE,
    LOBBY_SCENE,
    LOGIN_SCENE,
    TOURNAMENT_SCENE,
    SERVER_SCENE,
    GAME_SCENE,
    TUTORIAL_SCENE
};

} // namespace pino
