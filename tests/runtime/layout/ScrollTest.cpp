/*
 * Drives canvases, scroll areas, scroll bars and a recycling list with a simulated pointer and
 * checks where their contents end up. The fixture from CanvasTest gives the canvas, the world, the
 * clock and the driver; MakeArea puts a view on the canvas, and ListTest adds a list, its source
 * and records of what is in sight. A test runs a frame before it points at something, so that the
 * layout is there. Pointer positions count upwards from the lower left, while Scrolled grows from
 * the upper left: y when the content moves up, x when it moves left. Normalized, the bottom is 0
 * and the top 1.
 */
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/input/PointerArea.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/layout/ScrollBar.h"
#include "runtime/templates/ComponentTypes.h"
#include "support/CanvasTest.h"

namespace pino {
namespace {

struct ScrollTest : CanvasTest {
    // A view of 200 x 100 over a content of that size.
    ScrollArea& MakeArea(SceneObject& parent, Vec2 content, bool isHorizontal = false) {
        SceneObject& object = parent.AddChild("area");
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {200, 100}});
        object.AddComponent<PointerArea>();
        // Made before the area is added; no call passes it on, and the tests reach it again
        // through Content().
        object.AddChild("Content").SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, content});
        auto& area = object.AddComponent<ScrollArea>();
        // Exactly one direction is on, which the nested areas below depend on.
        area.SetHorizontal(isHorizontal);
        area.SetVertical(!isHorizontal);
        return area;
    }
};

TEST_F(ScrollTest, CanvasesHaveTheirLayoutUnits) {
    const struct {
        Vec2 pixels;
        bool isMobile;
        ScaleMode mode;
        float match;
        Vec2 dimension;
    } cases[] = {
        {{1280, 720}, false, ScaleMode::STANDARD, 0, {1066.7f, 600}},
        {{1080, 2400}, true, ScaleMode::STANDARD, 0, {270, 600}},
        {{1080, 2520}, true, ScaleMode::STANDARD, 0, {270, 630}},
        {{2400, 1080}, true, ScaleMode::STANDARD, 0, {746.7f, 336}},
        {{1024, 768}, true, ScaleMode::STANDARD, 0, {600, 450}},
        {{1200, 1000}, true, ScaleMode::STANDARD, 0, {600, 500}},
        {{1250, 750}, true, ScaleMode::STANDARD, 0, {600, 360}},
        {{1024, 768}, false, ScaleMode::STANDARD, 0, {1020, 765}},
        {{900, 900}, true, ScaleMode::STANDARD, 0, {600, 600}},
        {{1000, 500}, false, ScaleMode::CONSTANT, 0, {500, 250}},
        {{1000, 500}, false, ScaleMode::MATCH, 0, {500, 250}},
        {{1000, 500}, false, ScaleMode::MATCH, 1, {1000, 500}},
        {{1000, 500}, false, ScaleMode::MATCH, 0.5f, {707.1f, 353.6f}},
        {{1000, 500}, false, ScaleMode::EXPAND, 0, {1000, 500}},
        {{500, 1000}, false, ScaleMode::EXPAND, 0, {500, 1000}},
    };
    auto& screen = world.System<Screen>();
    auto& scaler = canvas.AddComponent<CanvasScaler>();
    scaler.SetFactor(2);
    // MATCH weighs two scales against this reference: 1000 x 500 is 2 by width and 1 by height. A
    // match of 0 takes 2 and gives 500 x 250, 1 takes 1, and 0.5 takes the square root of 2,
    // giving 707.1 x 353.6. EXPAND takes the smaller scale, so neither side falls below 500.
    scaler.SetReference({500, 500});
    std::vector<Vec2> heard;
    scaler.onDimensionChanged.AddListener(&scaler, [&] { heard.push_back(scaler.Dimension()); });
    world.Settle();
    // The first settling is no change, so nobody is told.
    EXPECT_TRUE(heard.empty());
    for (const auto& one : cases) {
        scaler.SetMode(one.mode);
        scaler.SetMatch(one.match);
        screen.SetMobile(one.isMobile);
        screen.SetSize(one.pixels);
        // Read without settling: the new dimension must be there as soon as the screen or the mode
        // changes.
        EXPECT_NEAR(scaler.Dimension().x, one.dimension.x, 0.1f);
        EXPECT_NEAR(scaler.Dimension().y, one.dimension.y, 0.1f);
        // Whatever the units: the corner of the canvas is that of the screen.
        const Vec3 corner = canvas.ToWorld().Point(canvas.LocalRect().Min());
        EXPECT_NEAR(corner.x, 0, 0.01f);
        EXPECT_NEAR(corner.y, 0, 0.01f);
    }
    world.Settle();
    // However many changes came before it, settling tells the listener once, with the last
    // dimension.
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0], scaler.Dimension());
    scaler.SetMode(ScaleMode::CONSTANT);
    canvas.Get<Canvas>()->SetPictureSize({1024, 512});
    world.Settle();
    // With a picture of its own the canvas goes by that and no longer by the screen: 1024 / 2 by
    // 512 / 2.
    EXPECT_EQ(scaler.Dimension(), (Vec2{512, 256}));
}

TEST_F(ScrollTest, DragsGoToTheAreaOfTheirDirection) {
    ScrollArea& pages = MakeArea(canvas, {600, 100}, true);
    // The list lies inside the first page, so a drag on it could belong to either of the two.
    ScrollArea& list = MakeArea(*pages.Content(), {200, 300});
    driver.Run(0);
    // 60 to the left and 10 up: mostly sideways, so the outer area takes the drag and the list
    // inside stays put.
    driver.Drag({100, 50}, {40, 60}, 0.2);
    EXPECT_EQ(list.Scrolled().y, 0);
    EXPECT_NEAR(pages.Scrolled().x, 60, 0.5f);
    // The velocity is that of the content, which runs to the left while Scrolled grows.
    EXPECT_LT(pages.Velocity().x, -100);
    driver.Run(0.1);
    EXPECT_GT(pages.Scrolled().x, 70); // it glides on
    int clicks = 0;
    list.Object().AddComponent<Button>().onClick.AddListener(this, [&] { ++clicks; });
    driver.ClickAt({50, 50}); // only stops it
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(pages.Velocity(), Vec2());
    driver.ClickAt({50, 50});
    EXPECT_EQ(clicks, 1);
    // Back to the first page, so that the list lies under the pointer again.
    pages.SetNormalizedPosition({0, 0});
    // 10 to the left and 40 up: now the list takes it, and the pages don't move at all.
    driver.Drag({100, 20}, {90, 60}, 0.2);
    EXPECT_EQ(pages.Scrolled().x, 0);
    EXPECT_NEAR(list.Scrolled().y, 40, 0.5f);
    driver.Run(10);
    EXPECT_FALSE(list.IsScrolling());
    // 300 of content in a view of 100 can be scrolled by 200, however far it glides.
    EXPECT_LE(list.Scrolled().y, 200);
}

TEST_F(ScrollTest, ATapThatSlidesPressesWhatLiesInAListThatFits) {
    driver.isFinger = true;
    // 300 is more than the view shows and can scroll; 100 fits exactly, so there is nothing a drag
    // could move.
    for (const float height : {300, 100}) {
        ScrollArea& list = MakeArea(canvas, {200, height});
        int clicks = 0;
        list.Object().AddComponent<Button>().onClick.AddListener(this, [&] { ++clicks; });
        driver.Run(0);
        // The finger slides by 15 units. The long list takes that as scrolling and the button
        // isn't pressed; in the one that fits it still counts as a tap.
        driver.Drag({100, 50}, {100, 65}, 0.1);
        EXPECT_EQ(clicks, height == 100);
        // The list has to go within the round: the next one lies in the same place, and the
        // listener refers to this round's clicks.
        list.Object().Destroy();
        driver.Run(1);
    }
}

TEST_F(ScrollTest, AFingerScrollsTheListInWhoseMarginItComesDown) {
    SceneObject& page = canvas.AddChild("page");
    page.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {600, 100}});
    page.AddComponent<PointerArea>();
    MakeArea(page, {200, 50}).Object().SetRectangle({{0, 0}, {0, 0}, {0, 0}, {236, 0}, {200, 100}}); // all of it is seen
    ScrollArea& list = MakeArea(page, {200, 300});
    list.Object().SetRectangle({{0, 0}, {0, 0}, {0, 0}, {12, 0}, {200, 100}});
    driver.Run(0);
    // The list covers 12 to 212 and its neighbour 236 to 436. At 4 a mouse misses the list; at 500
    // a finger is too far away. 224 lies 12 from both, and the list gets the drag because its
    // neighbour has nothing to scroll. The distances are totals, so the first two drags must leave
    // the list at 0.
    for (const auto& [x, isFinger, scrolled] : {std::tuple(4.f, false, 0.f), {500.f, true, 0.f}, {224.f, true, 40.f}}) {
        driver.isFinger = isFinger;
        driver.Drag({x, 20}, {x, 60}, 0.2);
        EXPECT_NEAR(list.Scrolled().y, scrolled, 0.5f) << x;
    }
}

TEST_F(ScrollTest, AFlickWithinOneLongFrameGlidesOn) {
    ScrollArea& list = MakeArea(canvas, {200, 1000});
    int clicks = 0;
    list.Object().AddComponent<Button>().onClick.AddListener(this, [&] { ++clicks; });
    driver.Run(0);
    auto& input = world.System<Input>();
    // Press, move and release reach the input before a single frame runs, so the speed can't come
    // from comparing frames.
    input.PressPointer({100, 20}, PointerButton::LEFT, true);
    input.MovePointer({100, 80}, true);
    input.ReleasePointer({100, 80}, PointerButton::LEFT, true);
    driver.Run(0.05);
    EXPECT_GT(list.Velocity().y, 100);
    driver.Run(0.5);
    EXPECT_GT(list.Scrolled().y, 150);
    // The first tap only ends the gliding, the second presses the button.
    for (const int expected : {0, 1}) { // such a tap stops it, too, and the next one is meant
        input.PressPointer({100, 50}, PointerButton::LEFT, true);
        input.ReleasePointer({100, 50}, PointerButton::LEFT, true);
        driver.Run(0.4);
        EXPECT_EQ(clicks, expected);
        EXPECT_EQ(list.Velocity(), Vec2());
    }
}

TEST_F(ScrollTest, AListThatWasHeldStillDoesNotGlide) {
    ScrollArea& list = MakeArea(canvas, {200, 1000});
    driver.Run(0);
    auto& input = world.System<Input>();
    // The same 0.8 seconds of rest, once with ten frames in it and once with none before the
    // release.
    for (const int looks : {10, 1}) { // nothing changes on the screen: the program rests, and may look now and then
        // The second round starts where the first one did, not at the 60 it left behind.
        list.SetScrolled({});
        input.PressPointer({100, 20});
        for (int i = 1; i <= 5; ++i) {
            input.MovePointer({100, 20.0f + 12 * i});
            driver.Run(1 / 60.0);
        }
        // Five moves of 12 units, one in each sixtieth of a second: the list is fast when the rest
        // begins.
        EXPECT_GT(list.Velocity().y, 100);
        for (int i = 0; i < looks; ++i) {
            clock.Step(0.8 / looks);
            // A tiny step comes last, so the length of the latest step says nothing about how long
            // the pointer has rested.
            clock.Step(1e-5);
            if (looks > 1) world.RunFrame();
        }
        input.ReleasePointer({100, 80});
        driver.Run(1);
        // Exactly the way of the pointer, 5 * 12, and no gliding after it.
        EXPECT_NEAR(list.Scrolled().y, 60, 1);
    }
}

TEST_F(ScrollTest, EndsAreElasticOnPhonesAndFixedOnTheDesktop) {
    for (const bool isMobile : {false, true}) {
        world.System<Screen>().SetMobile(isMobile);
        ScrollArea& area = MakeArea(canvas, {200, 150});
        driver.MoveTo({100, 90});
        auto& input = world.System<Input>();
        input.PressPointer({100, 90});
        // 80 units down, though the content is already at its start.
        input.MovePointer({100, 10}); // the wrong way: it stands at its top
        driver.Run(0.05);
        if (isMobile)
            EXPECT_LT(area.Scrolled().y, -10);
        else
            EXPECT_EQ(area.Scrolled().y, 0);
        // The content gives way by less than the pointer moves, on the phone too.
        EXPECT_GT(area.Scrolled().y, -80);
        input.ReleasePointer({100, 10});
        driver.Run(0.1);
        area.Content()->SetSize({200, 140}); // its rows change while it springs back
        driver.Run(2);
        EXPECT_EQ(area.Scrolled().y, 0);
        // One notch is more than the 40 units that are left to scroll, so it ends at the bottom.
        input.TurnWheel({0, -1});
        driver.Run(0);
        EXPECT_EQ(area.NormalizedPosition().y, 0);
        area.Content()->SetSize({200, 120}); // it shrinks under the view
        driver.Run(0);
        // The old 40 would leave a gap below the content; 120 in a view of 100 allows 20.
        EXPECT_EQ(area.Scrolled().y, 20);
        area.Object().Destroy();
        driver.Run(0);
    }
}

TEST_F(ScrollTest, TheWheelBesideAPopupScrollsIt) {
    ScrollArea& page = MakeArea(canvas, {200, 1000});
    SceneObject& blocker = canvas.AddChild("blocker");
    blocker.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {400, 400}});
    blocker.AddComponent<PointerArea>();
    ScrollArea& text = MakeArea(canvas, {200, 300});
    // Beside the popup's text and over the blocker, which also covers the page behind.
    driver.MoveTo({300, 300});
    world.System<Input>().TurnWheel({0, -1});
    driver.Run(0);
    EXPECT_EQ(text.Scrolled().y, 100);
    EXPECT_EQ(page.Scrolled().y, 0);
}

TEST_F(ScrollTest, BarAndAreaFollowEachOther) {
    SceneObject& object = canvas.AddChild("area");
    object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {200, 100}});
    SceneObject& content = object.AddChild("Content");
    content.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {200, 200}});
    SceneObject& track = object.AddChild("bar");
    // Fixed to the right edge, 10 wide and as high as the area: it covers 190 to 200.
    track.SetRectangle({{1, 0}, {1, 1}, {1, 0}, {}, {10, 0}});
    track.AddComponent<PointerArea>();
    SceneObject& handle = track.AddChild("Handle");
    handle.SetRectangle(RectSettings::Stretched());
    auto& bar = track.AddComponent<ScrollBar>();
    auto& area = object.AddComponent<ScrollArea>();
    driver.Run(0);
    // The size is the part of the content in view, 100 of 200, and the handle is that part of the
    // track: 50.
    EXPECT_EQ(bar.Size(), 0.5f);
    EXPECT_EQ(bar.Value(), 1);
    EXPECT_EQ(handle.Size(), (Vec2{10, 50}));
    area.SetScrolled({0, 25});
    // The bar counts from the bottom: 25 of the 100 units of way are gone, which leaves 0.75.
    EXPECT_EQ(bar.Value(), 0.75f);
    // The handle reaches from 37.5 to 87.5, so the drag begins on it. 25 down on a way of 50 takes
    // half off the value: 0.75 - 0.5.
    driver.Drag({195, 60}, {195, 35}, 0.1); // the handle's range is half of the track
    EXPECT_FLOAT_EQ(bar.Value(), 0.25f);
    EXPECT_FLOAT_EQ(area.Scrolled().y, 75);
    // Above the handle, on the bare track: the area goes back to the top.
    driver.ClickAt({195, 99});
    EXPECT_FLOAT_EQ(area.Scrolled().y, 0);
    content.SetSize({200, 90});
    driver.Run(0);
    // 90 fit in the view of 100, so the bar hides itself until the content is longer again.
    EXPECT_FALSE(track.IsActive());
    content.SetSize({200, 400});
    driver.Run(0);
    EXPECT_TRUE(track.IsActive());
    EXPECT_EQ(bar.Size(), 0.25f);
}

TEST_F(ScrollTest, TemplatesNameTheComponents) {
    ComponentTypes types;
    RegisterLayoutTypes(types);
    using Attributes = std::vector<std::pair<const char*, const char*>>;
    const auto add = [&](SceneObject& object, const char* name, const Attributes& attributes) {
        const auto* type = types.Find(name);
        Component& component = type->add(object);
        // Two steps: the first turns the text into a setter, the second applies that to the
        // component. An attribute that isn't registered makes at() throw.
        for (const auto& [attribute, text] : attributes) type->attributes.at(attribute)(text, world)(component);
    };
    // A scrolled grid that is as high as its cells: settings come before the children exist.
    SceneObject& view = world.Build(&canvas, "view", [&](SceneObject& object) {
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {200, 100}});
        add(object, "ScrollArea", {{"vertical", "true"}, {"movement", "elastic"}, {"wheelStep", "30"}});
        SceneObject& content = object.AddChild("Content");
        // Hangs from the upper edge across the full width, with no height; the fitter gives it
        // one.
        content.SetRectangle({{0, 1}, {1, 1}, {0.5f, 1}, {}, {}});
        add(content, "Grid",
            {{"constraint", "columns"},
             {"count", "2"},
             {"cell", "90 40"},
             {"spacing", "5"},
             {"padding", "1 2 3 4"},
             {"align", "top-right"}});
        add(content, "ContentSizeFitter", {{"height", "preferred"}});
        for (int i = 0; i < 5; ++i) content.AddChild("cell");
    });
    driver.Run(0);
    auto& area = view.Require<ScrollArea>();
    // Five cells in two columns make three rows: 120, two gaps of 5, and 2 + 4 of padding.
    EXPECT_EQ(area.Content()->Size(), (Vec2{200, 3 * 40 + 2 * 5 + 6}));
    EXPECT_EQ(area.Range(), (Vec2{0, 36}));
    // At the lower end the content's bottom padding of 2 is the lowest thing in view, hence the 2
    // in the corner below.
    area.SetNormalizedPosition({0, 0});
    // The last cell stands at the left of its row, the row at the right: 200 - 3 - 2 * 90 - 5.
    const SceneObject& last = *area.Content()->Children().back();
    const Vec3 corner = last.ToWorld().Point(last.LocalRect().Min());
    EXPECT_EQ(corner, Vec3(12, 2));
}

// Rows of 10 and 30 units by turns, of two templates; every tenth has no height.
struct Rows : Component, IListSource {
    int CellCount() override { return count; }
    float CellSize(int index) override {
        ++measured;
        // The test for the tenth comes first, since 9, 19 and so on are odd too. Ten rows come to
        // 5 * 10 + 4 * 30 = 170.
        return index % 10 == 9 ? 0 : index % 2 ? tallSize : 10;
    }
    std::string CellTemplate(int index) override { return index % 2 ? "tall" : "flat"; }
    void FillCell(SceneObject& cell, int index) override {
        ++filled;
        cell.SetName(std::to_string(index));
        // Lets a test step in while the list is still busy filling.
        if (onFill) onFill(index);
    }
    std::function<void(int)> onFill;
    float tallSize = 30;
    int count = 10000, measured = 0, filled = 0;
};

// The members are set up in their order before the constructor's body runs: the area, the list on
// it, then the source. The body only connects them. The area starts with empty content, whose size
// the list sets.
struct ListTest : ScrollTest {
    ListTest() {
        list.SetSource(rows);
        list.SetMakeCell([this](const std::string& cellTemplate, SceneObject& parent) {
            // Counts the cells really made for each template, as opposed to those filled again.
            ++made[cellTemplate];
            return &parent.AddChild(cellTemplate);
        });
        list.onCellShown.AddListener(&list, [this](SceneObject&, int index) { inSight.insert(index); });
        list.onCellHidden.AddListener(&list, [this](SceneObject&, int index) { inSight.erase(index); });
    }
    using Sight = std::pair<int, int>;
    Sight Visible() {
        if (list.FirstVisible() < 0) return {-1, -1};
        // The two listeners keep inSight, so a cell shown twice or hidden without word would make
        // the count differ from the range.
        EXPECT_EQ(inSight.size(), std::size_t(list.LastVisible() - list.FirstVisible() + 1));
        for (int i = list.FirstVisible(); i <= list.LastVisible(); ++i) {
            // FillCell names a cell by its index; a reused cell that wasn't filled again would
            // still bear its old name.
            EXPECT_EQ(list.Cell(i)->Name(), std::to_string(i));
            EXPECT_TRUE(list.Cell(i)->IsRunning());
        }
        return {list.FirstVisible(), list.LastVisible()};
    }
    // From the view's upper edge down to the cell's.
    float Top(int index) {
        const SceneObject& cell = *list.Cell(index);
        // 100 is the height of the view, which stands on the lower edge of the canvas. A negative
        // result is the part cut off above.
        return 100 - cell.ToWorld().Point(Vec3(0, cell.LocalRect().Top())).y;
    }
    ScrollArea& area = MakeArea(canvas, {});
    RecyclingList& list = area.Object().AddComponent<RecyclingList>();
    Rows& rows = canvas.AddComponent<Rows>();
    std::map<std::string, int> made;
    std::set<int> inSight;
};

TEST_F(ListTest, MakesOnlyWhatIsInSight) {
    list.Reload();
    driver.Run(0);
    EXPECT_EQ(Visible(), (Sight{0, 5})); // 10 30 10 30 10 30
    EXPECT_EQ(area.Content()->Size(), (Vec2{200, 1000 * 170}));
    // From here on only the scrolling counts, not the first load.
    rows.measured = rows.filled = 0;
    for (int i = 0; i < 1000; ++i) {
        list.SetPosition(list.Position() + 25);
        driver.Run(0);
    }
    EXPECT_EQ(Visible().first, list.CellAt(25000));
    // The sizes were asked for at the reload; moving must not ask the source again.
    EXPECT_EQ(rows.measured, 0);
    // 25000 units at 17 for a row on average: each row that comes into sight is filled about once.
    EXPECT_NEAR(rows.filled, 25000 / 17, 5);
    // 25000 units of scrolling get by with a handful of cells, since those that leave are used
    // again.
    EXPECT_LE(made["tall"] + made["flat"], 10);
    // 1 is the end of the list, 0 would be its beginning.
    list.Reload(1);
    EXPECT_EQ(Visible().second, 9998); // the last one has no height
    EXPECT_EQ(Top(9998), 90);
    rows.count = 0;
    list.Reload();
    EXPECT_EQ(Visible(), (Sight{-1, -1}));
}

TEST_F(ListTest, GoesWhereItIsTold) {
    list.SetSpacing(4);
    // Left, bottom, right, top, as with the groups.
    list.SetPadding({5, 6, 7, 8});
    list.Reload();
    const struct {
        int index;
        ListAim aim;
        float top;
    } cases[] = {{100, {}, 0},           {100, {0.5f, 0.5f}, 45}, {101, {1, 1}, 70}, {101, {1, 1, true}, 66},
                 {101, {0, 0, true}, 4}, {0, {0.5f, 0.5f}, 8}, // no further than the ends
                 {9998, {0, 0}, 80}};                          // 10, spacing, nothing, padding
    for (const auto& one : cases) {
        // Halves put middle on middle: 50 - 10 / 2 = 45. Ones put the end of the cell at the end
        // of the view, 100 - 30 = 70, and with the third value set a gap of 4 stays free: 66. Row
        // 0 can't get to the middle, as nothing lies above it but the padding of 8.
        list.JumpTo(one.index, one.aim);
        EXPECT_NEAR(Top(one.index), one.top, 0.05f) << one.index;
        EXPECT_TRUE(list.ShowsAllOf(one.index));
    }
    // The padding at the sides comes off the width: 200 - 5 - 7.
    EXPECT_EQ(list.Cell(9998)->Size(), (Vec2{188, 10}));
    list.JumpTo(100);
    // With gaps of 4, rows 100 to 103 end at 92 and row 104 covers 96 to 106, so the view cuts it.
    EXPECT_TRUE(list.Cell(list.LastVisible()) && !list.ShowsAllOf(list.LastVisible()));
    list.JumpTo(0);
    bool hasArrived = false;
    list.GlideTo(50, 0.2).With(Ease::OUT_QUART).Then(&list, [&] { hasArrived = true; });
    // Half of the glide's time: it must be on its way, and arrived only after the next run.
    driver.Run(0.1);
    EXPECT_TRUE(list.IsGliding());
    EXPECT_GT(list.FirstVisible(), 0);
    driver.Run(0.2);
    EXPECT_TRUE(hasArrived);
    EXPECT_EQ(list.FirstVisible(), 50);
}

TEST_F(ListTest, KeepsItsPlaceAndItsHead) {
    list.Reload();
    list.JumpTo(501);
    list.SetPosition(list.Position() + 20);
    rows.tallSize = 15; // a text in a wider list
    list.ReloadInPlace();
    // The place is kept as a share of the row: 20 of 30 were hidden, so 10 of 15 are now.
    EXPECT_EQ(Top(501), -10);
    rows.tallSize = 30;
    list.ReloadInPlace();
    EXPECT_EQ(Top(501), -20);
    list.Area().SetVelocity({0, 50});
    list.ReloadInPlace();
    EXPECT_EQ(list.Area().Velocity(), Vec2(0, 50)) << "whoever looks through it isn't held up by each change";
    list.JumpTo(500);
    list.SetPosition(list.Position() + 3);
    rows.count = 600;
    list.ReloadInPlace();
    // Most of the rows are gone, but those above the view are as before, so nothing may shift.
    EXPECT_EQ(list.FirstVisible(), 500);
    EXPECT_EQ(Top(500), -3);
    list.Renew(std::vector<int>(599), std::vector<int>(600), std::equal_to());
    EXPECT_EQ(Top(500), -3) << "empty rows are all alike: none of them has gone to another's place";
    // A source may be shorter before the list hears of it, change while it is asked, or be gone.
    rows.count = 502;
    rows.onFill = [&](int index) { EXPECT_LT(index, rows.count); };
    // The list still reckons with 600 rows and moves towards those that are gone; the check in
    // onFill fails if it fills one of them.
    list.SetPosition(list.Position() + 60);
    list.RefreshCells();
    rows.count = 600;
    list.Resize();
    rows.onFill = [&](int index) {
        if (index != 20) return;
        rows.onFill = {};
        rows.count = 15;
        list.Reload(1);
    };
    // Rows 18 and 19 take only 10 units, so row 20 comes into this jump, and its filling shortens
    // the source to 15 and reloads the list in the midst of it.
    list.JumpTo(18);
    EXPECT_EQ(Visible().second, 14);
    canvas.RemoveComponent(rows);
    driver.Run(0);
    list.Reload();
    // Without its source the list shows nothing, just as with an empty one.
    EXPECT_EQ(list.FirstVisible(), -1);
}

TEST_F(ListTest, WaitsForItsSize) {
    area.Object().SetSize({200, 0});
    // There is no height to fill yet. The wish to stand at the end must be kept until there is
    // one.
    list.Reload(1);
    EXPECT_EQ(list.FirstVisible(), -1);
    area.Object().SetSize({200, 100});
    driver.Run(0);
    EXPECT_EQ(list.LastVisible(), 9998);
    area.Object().SetSize({200, 50});
    driver.Run(0);
    // The view has become smaller, and the first row must still be the one at the list's position.
    EXPECT_EQ(Visible().first, list.CellAt(list.Position()));
}

} // namespace
} // namespace pino
