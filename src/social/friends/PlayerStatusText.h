#pragma once
#include "runtime/text/Localisation.h"

namespace pino {

class SceneObject;
struct PlayerStatus;

// How a game of the house is called.
Term GameTitle(int gameId);
// Online, at a table or away.
void ShowStatus(SceneObject& label, const PlayerStatus& status);

} // namespace pino
