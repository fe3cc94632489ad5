#pragma once
#include "wiring/Command.h"

namespace pino {

class PopupModel;
class ScreenModel;
class World;
struct MessagePopupConfig;
struct RoomModel;

void ShowMessage(World& world, MessagePopupConfig config);

// AppEvent::GENERIC_ERROR
enum class AppErrorType { UNKNOWN, DECK_LOADING_FAILED, FINAL_DECK_LOADING_FAILED };

// The game server has something to say. Gifts, news and pictures do not disturb whoever plays: he finds them in the lobby.
class MessagePopupCommand : public Command {
public:
    void Execute() override;

private:
    void Tell(MessagePopupConfig message);
    Routine TellInLobby(MessagePopupConfig message);
    Inject<PopupModel> popups{this};
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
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
