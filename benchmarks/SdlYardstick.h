#pragma once
#include <benchmark/benchmark.h>

#include "runtime/draw/DrawList.h"

namespace pino {

// The yardstick for a frame's own work: its finished quads handed straight to SDL, on a target of one pixel, so that
// hardly anything is painted.
void HandToSdl(const DrawList& list, benchmark::State& state);

} // namespace pino
