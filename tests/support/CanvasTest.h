#pragma once
#include <gtest/gtest.h>

#include "devtools/Driver.h"
#include "runtime/draw/Canvas.h"

namespace pino {

// An empty canvas, and somebody who uses what the test puts there.
struct CanvasTest : testing::Test {
    CanvasTest() { canvas.AddComponent<Canvas>(); }
    std::vector<std::string> Take() { return std::exchange(log, {}); }

    Clock clock;
    World world{clock};
    Input& input = world.System<Input>();
    SceneObject& canvas = world.CreateRoot("canvas");
    Driver driver{world, clock};
    std::vector<std::string> log;
};

} // namespace pino
