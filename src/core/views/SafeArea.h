#pragma once
#include "runtime/Geometry.h"

namespace pino {

class SceneObject;

// How much a notch, rounded corners or system bars cover at the edges of the screen, in whole layout units of the
// canvas around the object. Listen to Screen::onResize for changes.
Border SafePadding(const SceneObject& object);

} // namespace pino
