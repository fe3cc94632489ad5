#pragma once
#include <string>

#include "runtime/SceneObject.h"

namespace pino {

// Where a rectangle lies in its parent's, in one line:
//   "fill"              all of it; "fill 10" with a margin, "fill 10 20 10 0" left, bottom, right, top
//   "top 40"            the whole width, 40 high; also "bottom", "left 80", "right 80"; then a margin as above
//   "center 250 140"    that size; "center 250 140 0 20" moved; also "top-left", "bottom", ... with two sizes
//   "area 0 0.5 1 1"    fractions of the parent (left, bottom, right, top); then a margin
// Throws std::invalid_argument.
RectSettings ParseRect(const std::string& text);

} // namespace pino
