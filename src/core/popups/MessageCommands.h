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

// Base of what does not disturb whoever plays: he finds it in the lobby.
class LobbyNewsCommand : public Command {
protected:
    void TellInLobby(std::function<void()> tell);
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};

private:
    Routine TellOnceThere(std::function<void()> tell);
    Inject<PopupModel> popups{this};
};

// The game server has something to say. Gifts, news and pictures can wait.
class MessagePopupCommand : public LobbyNewsCommand {
public:
    void Execute() override;

private:
    void Tell(const MessagePopupConfig& message);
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
