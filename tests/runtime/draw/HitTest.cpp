/*
 * A table seen by a camera and two canvases lie over each other, and each check asks which
 * graphics are under a point, as a string of one-letter names from front to back. The scene
 * changes step by step, so every expectation builds on the changes above it, and no frame runs in
 * between.
 */
#include <gtest/gtest.h>

#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"

namespace pino {
namespace {

// Draws nothing, so a hit depends on the rectangle and not on a mesh.
struct Area : Graphic {
    void BuildMesh(Mesh&) override {}
};

struct HitTest : testing::Test {
    SceneObject& Add(SceneObject& parent, std::string name, Vec2 place, Vec2 size) {
        SceneObject& object = parent.AddChild(std::move(name));
        object.SetSize(size);
        object.SetPosition(place);
        object.AddComponent<Area>().SetTakesPointer(true);
        return object;
    }
    std::string HitNames(Vec2 point) {
        std::string names;
        for (Graphic* graphic : world.System<Drawing>().Hit(point)) names += graphic->Object().Name();
        return names;
    }
    Clock clock;
    World world{clock};
};

TEST_F(HitTest, FollowsWhatIsSeen) {
    SceneObject& table = world.CreateRoot("table");
    SceneObject& screen = world.CreateRoot("screen");
    SceneObject& popups = world.CreateRoot("popups");
    world.System<Screen>().SetSize({1000, 500});
    table.AddChild("camera").AddComponent<Camera>().SetOrthographicSize(2.5f); // 100 pixels a unit
    popups.AddComponent<Canvas>().SetLayer(Layer::POPUP);
    screen.AddComponent<Canvas>();
    // With this scale, a covers 400 to 600 across and 150 to 350 up, while b is longer than its
    // parent and goes from 50 to 450 up.
    screen.SetScale({2, 2, 1});

    Add(popups, "p", {500, 250}, {50, 50});
    SceneObject& a = Add(screen, "a", {250, 125}, {100, 100});
    SceneObject& b = Add(a, "b", {0, 0}, {20, 200});
    SceneObject& near = Add(table, "n", {0, 0}, {2, 2});
    Add(table, "f", {0, 0}, {6, 1});

    EXPECT_EQ(HitNames({500, 250}), "pbafn"); // the same depth: the later one is in front
    near.SetPosition({0, 0, -1});
    EXPECT_EQ(HitNames({500, 250}), "pbanf");
    EXPECT_EQ(HitNames({500, 440}), "b");
    EXPECT_EQ(HitNames({250, 250}), "f");

    a.AddComponent<Clip>(); // its children end where it ends
    EXPECT_EQ(HitNames({500, 440}), "");
    b.AddComponent<Group>().SetInteractable(false); // frozen, but still in the way
    EXPECT_EQ(HitNames({500, 250}), "pbanf");
    EXPECT_FALSE(Group::IsInteractable(b));
    EXPECT_TRUE(Group::IsInteractable(a));
    b.Get<Group>()->SetBlocksPointer(false);
    EXPECT_EQ(HitNames({500, 250}), "panf");
    // Turned by 45 degrees, a ends where the distances across and up add to 141. The point below
    // has 80 + 80 = 160.
    a.SetRotation({0, 0, 45});
    EXPECT_EQ(HitNames({580, 330}), "n"); // beyond the turned edge, inside the old corner
    popups.SetActive(false);
    a.Destroy();
    EXPECT_EQ(HitNames({500, 250}), "nf");
}

} // namespace
} // namespace pino
