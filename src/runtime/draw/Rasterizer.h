#pragma once
#include "runtime/draw/DrawList.h"

namespace pino {

struct Pixels;

// Draws without a graphics card, with smoothly scaled pictures.
Pixels Rasterize(const DrawList& list);

} // namespace pino
