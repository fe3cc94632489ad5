/*
 * Opens the help popup through the events that lead to it and checks which tab and which cell it
 * shows, on phones and on desktops. Look reads both from the toggles as a pair of names, and the
 * tests compare that pair. The last test turns a phone and checks that the same part of a cell
 * stays at the top edge.
 */
#include "help/HelpPopup.h"

#include "core/popups/PopupFixture.h"
#include "events/LobbyButtonEvent.h"
#include "events/SettingsEvent.h"
#include "events/TableEvents.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {
namespace {

struct HelpTest : PopupTest {
    static constexpr const char* tabs[] = {"Button_Welcome", "Button_Rules", "Button_FAQ", "Button_About"};
    // The open tab, and the cell that is unfolded on it.
    std::pair<std::string, std::string> Look() {
        driver.Run(0.5);
        std::pair<std::string, std::string> seen;
        // The names are joined, so two tabs that are on at the same time give a string that equals
        // no expected one. The same holds for the cells below.
        for (const char* tab : tabs)
            if (driver.WaitFor(tab).Require<Toggle>().IsOn()) seen.first += tab;
        const SceneObject& page = driver.WaitFor(PageOf(seen.first));
        for (Toggle* cell : page.GetAllInChildren<Toggle>(false))
            if (cell->IsOn()) seen.second += cell->Object().Parent()->Name();
        return seen;
    }
    // Whatever is not one of the first three tabs, also an empty or joined name, leads to
    // HELP_ABOUT.
    static std::string PageOf(const std::string& tab) {
        return tab == tabs[0] ? "HELP_INSTRUCTIONS" : tab == tabs[1] ? "HELP_RULES" : tab == tabs[2] ? "HELP_FAQ" : "HELP_ABOUT";
    }
};

TEST_F(HelpTest, OpensWhereThePlayerNeedsIt) {
    using Seen = std::pair<std::string, std::string>;
    // Closes the popup after the comparison, so the next event has to open it anew and cannot
    // profit from the tab left open before.
    const auto check = [&](const Seen& expected) {
        EXPECT_EQ(Look(), expected);
        driver.Click("Button_Close");
        driver.Run(0.1);
    };
    for (const bool isMobile : {true, false}) {
        World().System<Screen>().SetMobile(isMobile);
        driver.Dispatch(GameEvent::HELP);
        EXPECT_EQ(Look(), (Seen{tabs[0], ""}));
        // On a desktop a blocker lies behind the popup; on a phone there is none.
        EXPECT_EQ(Model().FindActiveBlocker() != nullptr, !isMobile);
        driver.Click(tabs[1]); // the rules begin with the bidding
        check({tabs[1], "CELL_RULES_BIDDING"});
        driver.Dispatch(GameEvent::HELP, HelpSection::BIDDING);
        check({tabs[1], "CELL_RULES_BIDDING"});
        driver.Dispatch(GameEvent::HELP, HelpSection::ABOUT);
        check({tabs[3], ""});
        driver.Dispatch(GameEvent::HELP_RULE);
        check({tabs[1], "CELL_SPECIAL_RULES"});
        driver.Dispatch(SettingsEvent::QUICK_PLAY_HELP);
        check({tabs[0], "CELL_INSTRUCTIONS_QUICKPLAY"});
    }
}

TEST_F(HelpTest, OneCellIsOpenAndPointsAreTheGamesOwn) {
    driver.Dispatch(GameEvent::HELP, HelpSection::BIDDING);
    driver.Run(0.5);
    driver.Click("CELL_RULES_DEPARTING/Header");
    EXPECT_EQ(Look().second, "CELL_RULES_DEPARTING");
    // A second click on the open cell folds it, and no other one opens in its place.
    driver.Click("CELL_RULES_DEPARTING/Header");
    EXPECT_EQ(Look().second, "");

    std::string points;
    for (Text* text : World().Find("CELL_RULES_RESULT")->GetAllInChildren<Text>())
        if (text->Object().Name() == "Text_Points") points += text->GetText() + " ";
    EXPECT_EQ(points, "11 10 4 3 2 0 10 10 10 0 0 0 ");

    driver.Dispatch(LobbyButtonEvent::SETTINGS);
    driver.Run(0.1);
    EXPECT_FALSE(driver.FindShown("POPUP_HELP_DESKTOP"));
}

TEST_F(HelpTest, ATurnedPhoneShowsWhatWasRead) {
    auto& screen = World().System<Screen>();
    screen.SetMobile(true);
    screen.SetSize({390, 844});
    driver.Dispatch(GameEvent::HELP_RULE);
    driver.Run(1);
    auto& page = World().Find("HELP_RULES")->Require<ScrollArea>();
    const SceneObject &cell = *World().Find("CELL_SPECIAL_RULES"), &view = *page.Content()->Parent();
    // The share of the cell's height that has gone beyond the top edge of the view: 0 when both
    // tops meet, 0.5 when half of the cell is above. A share still holds when the turned screen
    // gives the cell another height.
    const auto read = [&] {
        const Vec3 top = cell.ToWorld().Inverse().Point(view.ToWorld().Point(Vec3(0, view.LocalRect().Top())));
        return (cell.LocalRect().Top() - top.y) / cell.Size().y;
    };
    // The event has put the top of the cell at the edge of the view, so half its height more gives
    // the 0.5 that is expected from here on.
    page.SetScrolled(page.Scrolled() + Vec2(0, cell.Size().y / 2));
    driver.Run(0.1);
    ASSERT_NEAR(read(), 0.5, 0.05);
    for (const Vec2 size : {Vec2{844, 390}, Vec2{390, 844}}) {
        screen.SetSize(size);
        driver.Run(0.1);
        EXPECT_NEAR(read(), 0.5, 0.05) << size.x;
    }
}

} // namespace
} // namespace pino
