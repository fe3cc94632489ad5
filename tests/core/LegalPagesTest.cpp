/*
 * Opens legal pages from the popup and by event, on mobile and desktop, and checks that a page
 * which could not be loaded can be fetched again.
 */
#include <gtest/gtest.h>

#include "base/Log.h"
#include "core/legal/LegalEvent.h"
#include "core/popups/PopupFixture.h"
#include "lobby/LobbyButtonEvent.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

TEST_F(PopupTest, LegalPages) {
    // Collects the texts anew on each call, because the words may appear only after the scroller
    // does.
    const auto hasText = [&](const char* words) {
        for (Text* text : driver.WaitFor("scroller").GetAllInChildren<Text>())
            if (text->GetText().find(words) != std::string::npos) return true;
        return false;
    };
    for (const bool isMobile : {true, false}) {
        World().System<Screen>().SetMobile(isMobile);
        driver.Dispatch(LobbyButtonEvent::LEGAL);
        driver.Click("POPUP_LEGAL/Button_Eula");
        driver.WaitUntilGone("POPUP_LEGAL");
        EXPECT_TRUE(driver.RunUntil([&] { return hasText("play money"); }));
        driver.Press(Key::ESCAPE);
        // Otherwise the next round could find the page of this one.
        driver.WaitUntilGone("scroller");
    }

    // Without the page there is a way on, too.
    driver.Service().switches.isBackendSilent = true;
    driver.Dispatch(LegalEvent::PRIVACY);
    // The button comes only after the silent backend has been waited for, hence the long limit.
    driver.WaitFor("Button_Retry", 35);
    // Must come before the click, or the retry would meet the same silence.
    driver.Service().switches.isBackendSilent = false;
    driver.Click("Button_Retry");
    EXPECT_TRUE(driver.RunUntil([&] { return hasText("your settings"); }));
    EXPECT_FALSE(driver.FindShown("Button_Retry"));
}

} // namespace
} // namespace pino
