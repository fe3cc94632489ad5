#pragma once
#include "wiring/Command.h"

namespace pino {

class World;
struct Border;

// As if the device had a notch or rounded corners. In layout units.
void SetPaddings(World& world, const Border& units);

// Does what a developer asks for, or says why not. The commands stand in a table in the .cpp.
class ExecuteConsoleCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
