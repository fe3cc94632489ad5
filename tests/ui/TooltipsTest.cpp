/*
 * Checks where a tooltip opens, when it appears and goes, and that its texts are not shrunk. The
 * fixture sets up a desktop screen of 1920 by 1080 with a button that the mouse can enter near the
 * corners as well as in the middle. The tests move the mouse onto it and wait. Moving to a height
 * of -5 leaves the button, which has to happen before another entry can count.
 */
#include "core/popups/PopupFixture.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {
namespace {

struct TooltipTest : PopupTest {
    TooltipTest() {
        World().System<Screen>().SetMobile(false);
        World().System<Screen>().SetSize({1920, 1080});
        SceneObject& canvas = World().CreateRoot("Canvas");
        canvas.AddComponent<Canvas>();
        canvas.AddComponent<CanvasScaler>();
        button = World().System<Templates>().Instantiate("test/tooltip_button", &canvas);
        driver.Run(0.1);
    }
    // The corner of the tooltip by which it hangs at the mouse, in pixels.
    Vec2 Corner(Vec2 mouse, Vec2 pivot) {
        driver.MoveTo({960, -5}); // leaves it
        driver.MoveTo(mouse);
        driver.Run(0.1);
        const SceneObject& tooltip = driver.WaitFor("GENERIC_TOOLTIP");
        // The pivot is a share of the tooltip's size from its lower left corner, so {0, 1} picks
        // the upper left one.
        return tooltip.ToWorld().Point(tooltip.LocalRect().Min() + tooltip.Size() * pivot).XY();
    }
    float Alpha() { return driver.WaitFor("GENERIC_TOOLTIP").Require<Group>().Alpha(); }
    SceneObject* button = nullptr;
};

// In the upper half the tooltip hangs below the mouse, in the right half it lies to the left.
// Under the mouse it keeps clear of the pointer: from {100, 1000} the corner is 13 to the right
// and 13 down. Opening upwards it starts at the mouse itself, and the exact middle counts as lower
// left.
TEST_F(TooltipTest, OpensTowardsTheMiddleOfTheScreen) {
    struct Case {
        Vec2 mouse, pivot, corner;
    };
    for (const Case& c : {Case{{100, 1000}, {0, 1}, {113, 987}}, Case{{1800, 1000}, {1, 1}, {1793, 987}},
                          Case{{100, 100}, {0, 0}, {100, 100}}, Case{{960, 540}, {0, 0}, {960, 540}}}) {
        const Vec2 corner = Corner(c.mouse, c.pivot);
        EXPECT_NEAR(corner.x, c.corner.x, 0.6);
        EXPECT_NEAR(corner.y, c.corner.y, 0.6);
    }
}

TEST_F(TooltipTest, ComesToWhoWaitsAndGoesWithItsControl) {
    driver.MoveTo({100, 100});
    driver.Run(0.4);
    // The tooltip can already be found while it is still fully transparent, so the alpha tells
    // whether it has appeared.
    EXPECT_EQ(Alpha(), 0);
    driver.Run(1);
    EXPECT_EQ(Alpha(), 1);
    // The count of changes has to stand still for a second, which would fail if the open tooltip
    // touched the scene in each frame.
    const auto changes = World().Changes();
    driver.Run(1);
    EXPECT_EQ(World().Changes(), changes) << "and costs nothing while the mouse rests";
    World().System<Input>().ChangeFocus(false);
    driver.WaitUntilGone("GENERIC_TOOLTIP");

    World().System<Input>().ChangeFocus(true);
    driver.MoveTo({960, -5});
    driver.MoveTo({100, 100});
    driver.WaitFor("GENERIC_TOOLTIP");
    button->SetActive(false);
    driver.WaitUntilGone("GENERIC_TOOLTIP");

    // The mouse is already in place when the button returns beneath it. Only leaving and entering
    // again may bring the tooltip.
    driver.ClickAt({100, 100}); // something before it, which closes
    button->SetActive(true);
    driver.Run(2);
    EXPECT_EQ(Alpha(), 0) << "he has not asked for it";
    driver.MoveTo({960, -5});
    driver.MoveTo({100, 100}); // and back
    driver.Run(1.5);
    EXPECT_EQ(Alpha(), 1);

    World().System<Screen>().SetMobile(true);
    driver.MoveTo({960, -5});
    driver.MoveTo({100, 100});
    driver.Run(0.2);
    // Asks with FindShown, because Alpha would wait for a tooltip that is not to come.
    EXPECT_FALSE(driver.FindShown("GENERIC_TOOLTIP"));
}

// The long text has to wrap and make its row taller. Each text in a row must be shown at its full
// font size instead of being scaled down to fit.
TEST_F(TooltipTest, FactsStayLargeWhereAnotherLineWraps) {
    SceneObject& tooltip = *World().System<Templates>().Instantiate("Lobby_Templates/Gamelist/Tooltip_Gamelist_Entry_Stats", button->Parent());
    SetLabelText(tooltip, "Text_Privacy", "These are more words than one line of the tooltip holds");
    SetLabelText(tooltip, "Text_Payout_Info", "");
    SetLabelText(RequireChild(tooltip, "Line_Trust"), "Text_Value", "100%");
    driver.Run(0.1);
    for (const Row* row : tooltip.GetAllInChildren<Row>())
        for (Text* text : row->Object().GetAllInChildren<Text>()) EXPECT_EQ(text->ShownSize(), text->FontSize()) << text->GetText();
}

} // namespace
} // namespace pino
