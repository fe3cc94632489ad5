/*
 * A panel with round corners is captured before and after thousands of other outlines are asked
 * for, and must look the same to the last byte.
 */
#include <gtest/gtest.h>

#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Pixels.h"
#include "runtime/draw/RoundedRects.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/Screen.h"

namespace pino {
namespace {

TEST(RoundedRects, KeepTheirCornersWhileTheyAreShown) {
    Clock clock;
    World world(clock);
    world.System<Screen>().SetSize({100, 100});
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    SceneObject& object = canvas.AddChild("panel");
    object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {10, 10}, {80, 80}});
    auto& panel = object.AddComponent<Shape>();
    panel.SetRadius(8);
    const auto frame = [&] {
        clock.Step(0.1);
        world.RunFrame();
        return world.System<Drawing>().Capture();
    };
    const Pixels before = frame();
    // Windows of many sizes ask for corners of many kinds.
    Mesh others;
    // 250 radii in steps of a quarter times 12 widths from 1 to 3.75 make 3000 different outlines.
    // Their mesh is never drawn.
    for (int i = 0; i < 3000; ++i) world.System<RoundedRects>().Outline(others, {{0, 0, 400, 400}, float(i % 250) / 4, 1}, {}, 1 + float(i / 250) / 4);
    // Changes the panel and puts it back, so it should end up looking as before.
    panel.SetTint({1, 1, 1, 0.5f});
    panel.SetTint({});
    EXPECT_EQ(before.data, frame().data);
}

} // namespace
} // namespace pino
