/*
 * Swipes through a row of three pages and checks where the row comes to rest and which page
 * changes are reported. The fixture builds the scroll area, its pages and the snapper, and
 * collects the reported pages in heard. The tests then set a page, drag with a chosen distance and
 * duration, and let the glide end before they compare. The last test adds a handle that shares its
 * drags with the pages.
 */
#include "runtime/input/PointerArea.h"
#include "runtime/layout/ScrollArea.h"
#include "support/CanvasTest.h"
#include "ui/scrolling/DragSnapper.h"
#include "ui/scrolling/DragView.h"

namespace pino {
namespace {

struct SwipingTest : CanvasTest {
    SceneObject& Add(SceneObject& parent, std::string name, Vec2 size) {
        SceneObject& object = parent.AddChild(std::move(name));
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, size});
        object.AddComponent<PointerArea>();
        return object;
    }
    // The content and its pages exist before the snapper is added. The frame at the end comes
    // before any test sets a page or drags.
    SwipingTest() {
        SceneObject& object = Add(canvas, "pages", {400, 300});
        area = &object.AddComponent<ScrollArea>();
        SceneObject& content = object.AddChild("Content");
        content.AddComponent<PageRow>();
        for (int i = 0; i < 3; ++i) content.AddChild("page").AddComponent<PointerArea>();
        area->SetHorizontal(true);
        area->SetVertical(false);
        pages = &object.AddComponent<DragSnapper>();
        pages->onScreenChanged.AddListener(this, [this](int page) { heard.push_back(page); });
        driver.Run(0);
    }

    ScrollArea* area;
    DragSnapper* pages;
    std::vector<int> heard;
};

TEST_F(SwipingTest, PagesSnapAfterDragsAndFlicks) {
    // At a width of 500 the whole way is 1000. A slow drag of 260 passes half a page and turns it,
    // one of 240 falls back, and 240 within 0.1 seconds turns it by speed alone. At either end
    // there is nothing further to turn to.
    const struct {
        int from;
        float by; // of the whole way, which is two pages
        double seconds;
        int to;
    } cases[] = {{0, 0.26f, 2, 1}, {0, 0.24f, 2, 0},  {0, 0.24f, 0.1, 1},  {1, -0.24f, 0.1, 0}, {1, 0.26f, 2, 2},
                 {0, 0.6f, 2, 1},  {2, 0.24f, 0.1, 2}, {0, -0.24f, 0.1, 0}, {1, 0, 0.1, 1}};
    for (const auto& one : cases) {
        pages->SetScreen(one.from, true);
        heard.clear();
        // Starts near the edge that the drag leads away from, which leaves the most room within
        // the area.
        const float x = one.by > 0 ? 490 : 10;
        area->Object().SetSize({500, 300}); // pages keep their place when the window changes
        driver.Run(0);
        driver.Drag({x, 100}, {x - one.by * 1000, 90}, one.seconds);
        driver.Run(1);
        EXPECT_EQ(pages->CurrentScreen(), one.to) << one.from << " " << one.by << " " << one.seconds;
        EXPECT_NEAR(area->Scrolled().x, one.to * 500, 0.1f);
        // A change is reported once, and a drag that falls back to its page reports nothing.
        EXPECT_EQ(heard, one.from == one.to ? std::vector<int>{} : std::vector<int>{one.to});
        area->Object().SetSize({400, 300});
        driver.Run(0);
        EXPECT_NEAR(area->Scrolled().x, one.to * 400, 0.1f);
    }
}

// Press, move and release all reach the input before a single frame runs. The 100 covered are less
// than half of a page of 400, so only the speed can turn it.
TEST_F(SwipingTest, AFlickWithinOneLongFrameTurnsThePage) {
    auto& input = world.System<Input>();
    input.PressPointer({200, 100}, PointerButton::LEFT, true);
    input.MovePointer({100, 100}, true);
    input.ReleasePointer({100, 100}, PointerButton::LEFT, true);
    driver.Run(0.05);
    EXPECT_EQ(pages->CurrentScreen(), 1);
}

TEST_F(SwipingTest, APageCanBeCaughtOnItsWay) {
    pages->SetScreen(2);
    driver.Run(0.05);
    const float caught = area->Scrolled().x;
    EXPECT_GT(caught, 0);
    EXPECT_LT(caught, 700);
    driver.Drag({300, 100}, {210, 100}, 0.5);
    driver.Run(1);
    EXPECT_EQ(pages->CurrentScreen(), 1);
    // Page 2 is reported although the drag caught the row before it came to rest there.
    EXPECT_EQ(heard, (std::vector<int>{2, 1}));
}

// The flick counts from page 1, where the glide is heading, though after 0.02 seconds the row has
// barely left page 0.
TEST_F(SwipingTest, AFlickLeadsOnWhileTheLastOneStillGlides) {
    pages->SetScreen(1);
    driver.Run(0.02);
    driver.Drag({300, 100}, {220, 100}, 0.05);
    EXPECT_EQ(pages->CurrentScreen(), 2);
}

TEST_F(SwipingTest, ATabCountsWhileAnEndSpringsBack) {
    area->SetMovement(ScrollMovement::ELASTIC);
    for (const int end : {0, 2}) {
        pages->SetScreen(end, true);
        driver.Run(0);
        // Pulls the row beyond its end, which the elastic movement allows. The page set right
        // afterwards has to win over the spring that draws the row back to that end.
        driver.Drag({200, 100}, {end == 0 ? 390.f : 10.f, 100});
        pages->SetScreen(1);
        driver.Run(1);
        EXPECT_NEAR(area->Scrolled().x, 400, 0.1f);
    }
}

TEST_F(SwipingTest, DragsBecomeStepsOrAreHandedOn) {
    SceneObject& object = Add(*area->Content()->Children()[0], "handle", {400, 300});
    auto& handle = object.AddComponent<DragView>();
    handle.horizontal = false;
    int up = 0, down = 0, sideways = 0;
    handle.onDragUp.AddListener(this, [&] { ++up; });
    handle.onDragDown.AddListener(this, [&] { ++down; });
    handle.onDragLeft.AddListener(this, [&] { ++sideways; });
    // Mostly sideways, which the handle does not take, so the drag goes on to the pages and none
    // of its own events is raised.
    driver.Drag({300, 100}, {60, 130}, 0.2);
    driver.Run(1);
    EXPECT_EQ(pages->CurrentScreen(), 1);
    EXPECT_EQ(up + down + sideways, 0);

    pages->SetScreen(0, true);
    driver.MoveTo({100, 50});
    auto& input = world.System<Input>();
    input.PressPointer({100, 50});
    // A step needs more than 30 from the place of the last one, and a move gives one step at most.
    // From 50 to 150 is one step, 180 is just 30 further and gives none, 190 does. Back down, 130
    // is a step, 101 is 29 below it and 99 is 31.
    const struct {
        float y;
        int up, down;
    } moves[] = {{150, 1, 0}, {160, 1, 0}, {170, 1, 0}, {180, 1, 0}, {190, 2, 0}, {130, 2, 1}, {101, 2, 1}, {99, 2, 2}};
    for (const auto& move : moves) {
        driver.MoveTo({95, move.y});
        EXPECT_EQ(std::pair(up, down), std::pair(move.up, move.down)) << move.y;
    }
    EXPECT_TRUE(handle.IsDragging());
    input.ReleasePointer({95, 99});
    driver.Run(0);
    EXPECT_FALSE(handle.IsDragging());
    // The slight move from 100 to 95 sideways must not have reached the pages.
    EXPECT_EQ(area->Scrolled().x, 0);
}

} // namespace
} // namespace pino
