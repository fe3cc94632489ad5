#pragma once
#include "runtime/Routine.h"
#include "wiring/Command.h"

namespace pino {

class World;

// The chips of a new level pile up in front of the player.
class LevelUpRewardCommand : public Command {
public:
    static constexpr int maxChips = 30;
    void Execute() override;

private:
    Routine PileUp(int chips);
    Inject<World> world{this};
};

} // namespace pino
