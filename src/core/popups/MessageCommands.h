#pragma once
#include "wiring/Command.h"

namespace pino {

class MessagePopupView;
class NewsService;
class World;
struct MessagePopupConfig;

MessagePopupView& ShowMessage(World& world, MessagePopupConfig config);

// AppEvent::GENERIC_ERROR
enum class AppErrorType { UNKNOWN, DECK_LOADING_FAILED, FINAL_DECK_LOADING_FAILED };

// The game server has something to say. Gifts, news and pictures do not disturb whoever plays: he finds them in the lobby.
class MessagePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<NewsService> news{this};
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
