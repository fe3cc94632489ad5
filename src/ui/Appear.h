#pragma once

namespace pino {

class SceneObject;

// Lets something that has just opened rise into view. Short enough that nobody waits for it.
void Appear(SceneObject& object, float firstSize = 0.96f);
// Just after that: it takes the place of one that was there, and would blink.
void AppearAtOnce(SceneObject& object);

} // namespace pino
