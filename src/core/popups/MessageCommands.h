#pragma once
#include "wiring/Command.h"

namespace pino {

class World;
struct MessagePopupConfig;

void ShowMessage(World& world, MessagePopupConfig config);

// AppEvent::GENERIC_ERROR
enum class AppErrorType { UNKNOWN, DECK_LOADING_FAILED, FINAL_DECK_LOADING_FAILED };

// The game server has something to say.
class MessagePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// Something failed that the player must know of.
class ErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    void OnReload();
    Inject<World> world{this};
};

} // namespace pino
