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
    void EndReading();
    void ReturnToLobbyRoom();

    Inject<ScreenModel> screens{this};
    Inject<RoomModel> rooms{this};
    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

// The player is led to a place of the lobby, perhaps by a message that has come while he was reading something: that would
// lie before it. Forms in which he has written stay, and messages, which want an answer; but no page, which would hide it.
class LeaveDialogsCommand : public Command {
public:
    void Execute() override;

private:
    Routine Leave();

    Inject<PopupModel> popups{this};
};

} // namespace pino
