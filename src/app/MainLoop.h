#pragma once
#include <optional>

#include "runtime/Geometry.h"

namespace pino {

class Client;

// Starts the client and feeds it from the machine until the player quits, or the program is told to end. False, and
// nothing has happened, when there is no display.
bool RunInWindow(Client& client, std::optional<Vec2> size);

} // namespace pino
