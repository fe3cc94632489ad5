#pragma once

namespace pino {

class SceneObject;

// Lets something that has just opened rise into view. Short enough that nobody waits for it.
void Appear(SceneObject& object);

} // namespace pino
