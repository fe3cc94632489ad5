/*
 * Opens legal pages from the popup and by event, and looks for words that their text must contain.
 * It also covers a backend that does not answer, and the place of text and close button on screens
 * with covered edges. The text arrives some time after the popup, so it is polled with RunUntil.
 */
#include <gtest/gtest.h>

#include "base/Log.h"
#include "core/popups/PopupFixture.h"
#include "core/views/PopupContainer.h"
#include "events/LegalEvent.h"
#include "events/LobbyButtonEvent.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

TEST_F(PopupTest, LegalPages) {
    // Looks through the texts below the scroller, waiting for the scroller itself first.
    const auto hasText = [&](const char* words) {
        for (Text* text : driver.WaitFor("scroller").GetAllInChildren<Text>())
            if (text->GetText().find(words) != std::string::npos) return true;
        return false;
    };
    for (const bool isMobile : {true, false}) {
        World().System<Screen>().SetMobile(isMobile);
        driver.Dispatch(LobbyButtonEvent::LEGAL);
        SetPopupParent(driver.WaitFor("POPUP_LEGAL"), PopupContainer::APP); // there is no lobby
        driver.Click("POPUP_LEGAL/Button_Eula");
        driver.WaitUntilGone("POPUP_LEGAL");
        EXPECT_TRUE(driver.RunUntil([&] { return hasText("play money"); }));
        driver.Click("Button_Close");
        driver.WaitUntilGone("scroller");
    }

    // Whoever plays elsewhere reads the pages of that service.
    const std::string address = World().System<Localisation>().Translate("game/links/legal_web/datapolicy");
    EXPECT_TRUE(address.starts_with(ClientSetup().webAddress)) << address;

    // Without the page there is a way on, too.
    driver.Service().switches.isBackendSilent = true;
    driver.Dispatch(LegalEvent::PRIVACY);
    // The button comes when the request has been given up, hence the long limit.
    driver.WaitFor("Button_Retry", 35);
    // The backend has to answer again before the click, or the second request would run into the
    // same silence.
    driver.Service().switches.isBackendSilent = false;
    driver.Click("Button_Retry");
    EXPECT_TRUE(driver.RunUntil([&] { return hasText("your settings"); }));
    EXPECT_FALSE(driver.FindShown("Button_Retry"));
}

// Whatever the phone's edges cover, full-screen popups can be read and closed.
TEST_F(PopupTest, FullScreenPopupsKeepClearOfNotches) {
    auto& screen = World().System<Screen>();
    screen.SetMobile(true);
    driver.Dispatch(LegalEvent::IMPRINT);
    // Both references are taken once and used for both sizes, so the popup has to keep these
    // objects when the screen turns.
    const SceneObject& close = driver.WaitFor("POPUP_URL/Button_Close");
    const SceneObject& words = driver.WaitFor("POPUP_URL/scroller");
    // Gives the lower left and the upper right corner in the world, where y grows upwards: the
    // upper limit is therefore the height less the covered top.
    const auto edges = [](const SceneObject& object) {
        const Vec2 min = object.ToWorld().Point(object.LocalRect().Min()).XY();
        return std::pair(min, object.ToWorld().Point(object.LocalRect().Min() + object.Size()).XY());
    };
    struct Case {
        Vec2 size;
        Border covered;
    };
    for (const Case& c : {Case{{780, 1688}, {0, 68, 0, 94}}, Case{{1688, 780}, {94, 42, 94, 0}}}) {
        screen.SetSize(c.size);
        screen.SetSafeInsets(c.covered);
        driver.Run(0.2);
        // Two units of slack are allowed on each side.
        EXPECT_LE(edges(close).second.y, c.size.y - c.covered.top + 2);
        EXPECT_LE(edges(close).second.x, c.size.x - c.covered.right + 2);
        EXPECT_GE(edges(words).first.x, c.covered.left - 2);
        EXPECT_LE(edges(words).second.x, c.size.x - c.covered.right + 2);
    }
}

} // namespace
} // namespace pino
