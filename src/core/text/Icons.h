#pragma once
#include "runtime/text/Markup.h"

namespace pino {

// Small pictures that stand inside a text:  Markup("100 ") + Icon(TextIcon::CHIP)
enum class TextIcon { CHIP, GEM, ROUNDS, PLAYERS, CHIPSPILE, ROUNDS_SMALL, SCORELIMIT, SLOTMACHINE };

// Nothing for ROUNDS_SMALL, which has no picture.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wshadow" // there is also a component of this name
Markup Icon(TextIcon icon);
#pragma GCC diagnostic pop

} // namespace pino
