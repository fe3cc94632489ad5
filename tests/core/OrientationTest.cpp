/*
 * Simulates how the device is held, by console commands, and checks when the screen turns and that
 * the turn is hidden behind a black fade. The fixture starts a client on an upright screen and
 * waits until nothing fades. The tests then measure, on the client's own clock, how long the turn
 * and the fade take.
 */
#include <gtest/gtest.h>

#include "core/screens/OrientationChanger.h"
#include "core/screens/TransitionService.h"
#include "devtools/console/ConsoleBindings.h"
#include "devtools/console/ConsoleCommand.h"
#include "events/AppEvent.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

using State = TransitionService::State;

struct OrientationTest : testing::Test {
    OrientationTest() {
        driver.client.GetWorld().System<Screen>().SetSize({390, 844});
        // Start-up has its own fades; a test that began during one would measure the wrong black.
        driver.WaitFor("POPUP_ASK_FOR_PROFILE", 30);
        driver.RunUntil([&] { return Fader() == State::DEFAULT; }, 5);
    }
    void Hold(const std::string& how) { driver.Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString("hold " + how)); }
    bool IsLying() { return !driver.client.GetWorld().System<Screen>().IsPortrait(); }
    State Fader() { return driver.Shared<TransitionService>().GetState(); }
    // Gives -1 when the condition does not come true within 3 seconds, so a check for more than 0
    // also catches the timeout.
    double SecondsUntil(const std::function<bool()>& condition) {
        const double start = driver.client.GetClock().FrameTime();
        return driver.RunUntil(condition, 3) ? driver.client.GetClock().FrameTime() - start : -1;
    }

    // Though declared last, it is built before the constructor's body uses it. MapConsole is what
    // binds the commands that Hold sends.
    ClientDriver driver{{.bindConsole = MapConsole}};
};

TEST_F(OrientationTest, TheScreenTurnsBehindBlackOnceTheDeviceIsHeldSo) {
    Hold("3");
    const double held = SecondsUntil([&] { return IsLying(); });
    EXPECT_GE(held, 0.5);
    EXPECT_LE(held, 1.1);
    EXPECT_EQ(Fader(), State::BLACK);
    EXPECT_NEAR(SecondsUntil([&] { return Fader() != State::BLACK; }), 0.8, 0.1);
    EXPECT_GT(SecondsUntil([&] { return Fader() == State::DEFAULT; }), 0);
}

TEST_F(OrientationTest, NothingStaysBlackWhenTheSystemTakesOver) {
    Hold("3");
    ASSERT_GT(SecondsUntil([&] { return IsLying(); }), 0);
    SceneObject& root = *driver.client.Context().Root();
    // Taken away while the screen is black, the component must still let the fade end.
    root.RemoveComponent(*root.Get<OrientationChanger>());
    EXPECT_GT(SecondsUntil([&] { return Fader() == State::DEFAULT; }), 0);
}

TEST_F(OrientationTest, AShortTurnAFlatOrALockedDeviceChangesNothing) {
    // A round lasts 1.1 seconds, so the starts shift: against a check every half second, for
    // instance, they would fall 0, 0.1, 0.2, 0.3 and 0.4 after it. Being held for 0.4 is under the
    // 0.5 that a turn needs at least.
    for (int i = 0; i < 5; ++i) { // whenever it is looked at
        Hold("3");
        driver.Run(0.4);
        Hold("1");
        driver.Run(0.7);
        EXPECT_FALSE(IsLying());
    }
    for (const char* how : {"5", "3 locked"}) {
        Hold(how);
        driver.Run(2);
        EXPECT_FALSE(IsLying()) << how;
        EXPECT_EQ(Fader(), State::DEFAULT) << how;
    }
    Hold("3");
    driver.Run(2);
    EXPECT_TRUE(IsLying());
    Hold("1 locked");
    driver.Run(2);
    EXPECT_TRUE(IsLying());
    driver.client.GetWorld().System<Input>().ChangeFocus(true); // upright is always allowed
    driver.Run(0.1);
    EXPECT_FALSE(IsLying());
}

} // namespace
} // namespace pino
