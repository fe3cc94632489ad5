#pragma once
#include "wiring/Command.h"

namespace pino {

class World;

// Something new is the player's: tells the screen where he finds it, and lets its picture fly there. The slot machine
// shows by itself what it gives.
class ItemEffectCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
