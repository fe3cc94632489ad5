/*
 * Lays out a 400 by 300 screen by hand, with one sound text and an example for each kind of flaw,
 * and compares the whole report of FindFlaws with the expected one. The boxes are placed so that
 * each fails for a single reason, so moving one can easily add a second line to the report. A
 * frame has to run between building and searching.
 */
#include "devtools/Flaws.h"

#include <gtest/gtest.h>

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

TEST(Flaws, NameWhatAPlayerCannotReadOrPress) {
    Clock clock;
    World world(clock);
    world.System<Screen>().SetSize({400, 300});
    SceneObject& canvas = world.CreateRoot("Canvas");
    canvas.AddComponent<Canvas>();
    // The name is also the text, so a line of the report shows both the words and the path of the
    // same object.
    const auto add = [&](const char* name, Rect box, float size) {
        SceneObject& object = canvas.AddChild(name);
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, box.Min(), box.Size()});
        auto& text = object.AddComponent<Text>();
        text.SetFontSize(size);
        text.SetText(name);
    };
    add("fine", {10, 10, 100, 30}, 14);
    add("much too long", {10, 50, 30, 20}, 14);
    add("tiny", {10, 80, 100, 30}, 6);
    // Reaches from 380 to 480 on a screen 400 wide.
    add("outside", {380, 10, 100, 30}, 14);
    // These two share one box, and the report names both of them, not just the upper one.
    add("below", {200, 100, 100, 30}, 14);
    add("above", {200, 100, 100, 30}, 14);
    add("hidden in part", {200, 200, 100, 30}, 14);
    SceneObject& cover = canvas.AddChild("Cover");
    // Covers 180 to 230 across, and so the first 30 units of a text that starts at 200.
    cover.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {180, 200}, {50, 30}});
    cover.AddComponent<Shape>().SetTakesPointer(true);
    SceneObject& panel = canvas.AddChild("Panel");
    panel.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {300, 200}, {80, 40}});
    panel.AddComponent<Shape>();
    SceneObject& button = panel.AddChild("Button");
    // Placed relative to the panel: at -10 it sticks out 10 units beyond the panel's edge, yet
    // stays on the screen.
    button.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {10, -10}, {60, 30}});
    button.AddComponent<Shape>();
    button.AddComponent<Button>();
    SceneObject& border = canvas.AddChild("Border");
    // From 9 to 111 around a text from 10 to 110, which leaves one unit on either side.
    border.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {9, 250}, {102, 30}});
    border.AddComponent<Shape>();
    add("narrow", {10, 250, 100, 30}, 14);
    world.RunFrame();
    // The order counts too, and it is alphabetical. "fine" and the plain shapes must not appear.
    EXPECT_EQ(FindFlaws(world), (std::vector<std::string>{R"(cut off: "much too long" in Canvas/much too long)",
                                                          R"(half covered: "hidden in part" in Canvas/hidden in part)",
                                                          R"(leaves its panel: button in Canvas/Panel/Button)",
                                                          R"(leaves the screen: "outside" in Canvas/outside)",
                                                          R"(over one another: "above" in Canvas/above)",
                                                          R"(over one another: "below" in Canvas/below)",
                                                          R"(too small: "tiny" in Canvas/tiny)",
                                                          R"(touches the side: "narrow" in Canvas/narrow)"}));
}

} // namespace
} // namespace pino
