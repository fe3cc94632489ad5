/*
 * Commands that load or unload the scene given as their data; unloading also needs the
 * ScreenModel, for the lobby's readiness.
 */
#pragma once
#include "core/scenes/SceneLoader.h"
#include "wiring/Command.h"

namespace pino {

class LoadSceneCommand : public Command {
public:
    void Execute() override;

private:
    Inject<SceneLoader> scenes{this};
};

class UnloadSceneCommand : public Command {
public:
    void Execute() override;

private:
    Inject<SceneLoader> scenes{this};
    Inject<class ScreenModel> screens{this};
};

} // namespace pino
