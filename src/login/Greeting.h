#pragma once
#include "wiring/Command.h"

namespace pino {

class KavrinUser;
class PopupModel;
class ScreenModel;
class World;
struct RoomModel;

// Welcomes the player by name when he enters the lobby after a login; in nobody's way, and gone soon.
class WelcomeByNameCommand : public Command {
public:
    void Execute() override;

private:
    Inject<KavrinUser> user{this};
    Inject<RoomModel> rooms{this};
    Inject<PopupModel> popups{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

} // namespace pino
