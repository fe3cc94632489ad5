#pragma once
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "wiring/Command.h"

namespace pino {

class PopupModel;
class World;

// For ScreenEvent::SCREEN_REQUEST: goes to a screen, with what belongs to leaving and entering one.
class ChangeScreenCommand : public Command {
public:
    void Execute() override;

private:
    void ReturnToLobbyRoom();

    Inject<ScreenModel> screens{this};
    Inject<RoomModel> rooms{this};
    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

} // namespace pino
