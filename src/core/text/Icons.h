#pragma once
#include "runtime/text/Markup.h"

namespace pino {

// Small pictures that stand inside a text:  Markup("100 ") + Icon(TextIcon::CHIP)
enum class TextIcon { CHIP, GEM, ROUNDS, PLAYERS, CHIPSPILE, ROUNDS_SMALL, SCORELIMIT, SLOTMACHINE };

// Nothing for ROUNDS_SMALL, which has no picture.
Markup Icon(TextIcon icon);

} // namespace pino
