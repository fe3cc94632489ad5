/*
 * Follows the picture behind the scene through a running client: the logo at the start, the
 * pattern in the lobby, and the host's cloth on the table. Events are dispatched as the app would
 * send them, and the scene is then searched by object name.
 */
#include <gtest/gtest.h>

#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

TEST(Backgrounds, SuitTheSituationAndTheScreen) {
    ClientDriver driver;
    World& world = driver.client.GetWorld();
    auto& screen = world.System<Screen>();
    driver.Run(0.5);
    EXPECT_TRUE(driver.FindShown("CAMERA_SYSTEM/Logo"));
    driver.Dispatch(AppEvent::ENTERED_LOBBY);
    EXPECT_FALSE(driver.FindShown("CAMERA_SYSTEM/Logo"));
    const SceneObject& pattern = driver.WaitFor("CAMERA_SYSTEM/Pattern");
    screen.SetMobile(true);
    // The upright screen doubles the pattern and the wide one shows it at 1. No frame runs between
    // SetSize and the check, so the scale has to follow at once.
    for (const auto& [size, scale] : {std::pair(Vec2{390, 844}, 2), {Vec2{844, 390}, 1}}) {
        screen.SetSize(size);
        EXPECT_EQ(pattern.Scale().x, scale);
    }
    driver.Dispatch(AppEvent::ENTERED_GAME);
    EXPECT_FALSE(driver.FindShown("CAMERA_SYSTEM/Pattern")) << "the table has its own";
}

TEST(Backgrounds, TheHostsClothCoversTheTable) {
    ClientDriver driver;
    World& world = driver.client.GetWorld();
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("Background_Image_Universal"));
    const SpritePtr cloth = world.System<Sprites>().Get("backgrounds/logo");
    driver.Dispatch(LevelEvent::TABLE_LOADED, cloth);
    for (const Vec2 size : {Vec2{390, 844}, Vec2{1280, 720}}) {
        world.System<Screen>().SetSize(size);
        driver.Run(0.1);
        const SceneObject& image = driver.WaitFor("Background_Image_Universal");
        EXPECT_EQ(image.Require<Image>().GetSprite(), cloth);
        const Vec2 table = image.Parent()->Size();
        // The cloth keeps its proportions and still covers both sides, so it may stick out: over a
        // table of 390 by 844, a square cloth must be at least 844 wide. The 0.1 below allows for
        // rounding.
        EXPECT_NEAR(image.Size().x / image.Size().y, cloth->size.x / cloth->size.y, 0.01);
        EXPECT_TRUE(image.Size().x >= table.x - 0.1f && image.Size().y >= table.y - 0.1f);
    }
    driver.Run(0.5);
    driver.Dispatch(LevelEvent::TABLE_LOADED, world.System<Sprites>().Get("backgrounds/suits"));
    driver.Run(0.1);
    // At 0.1 seconds after the change the old cloth is still there under its own name; half a
    // second later it must be gone.
    EXPECT_EQ(driver.WaitFor("Former_Cloth").Require<Image>().GetSprite(), cloth) << "until the new one covers it";
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("Former_Cloth"));
}

} // namespace
} // namespace pino
