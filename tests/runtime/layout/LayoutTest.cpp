/*
 * Builds small trees under one root, lets the world settle and compares the rectangles of layout
 * groups and fitters with numbers worked out by hand. The fixture owns the clock, the world and
 * the root and makes the children; the first test runs a table of groups through it, the later
 * ones change a tree step by step and look again. A change only takes effect when the layout next
 * runs, so new sizes are read after Settle, or after LayOutNow for a single group. Heights count
 * upwards: what stands at the top has the greatest y.
 */
#include <gtest/gtest.h>

#include "runtime/draw/Image.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Fitters.h"
#include "runtime/layout/Groups.h"

namespace pino {
namespace {

// Like a text: ten units high for each line, wrapped at the width it gets.
struct Words : Component, ILayoutElement {
    explicit Words(float aLength) : length(aLength) {}
    void SetLength(float newLength) {
        length = newLength;
        // The wish depends on the length, so the layout has to be told of it; otherwise the old
        // height would stay after the next Settle.
        Object().MarkLayout();
    }
    LayoutWish WidthWish() override { return {0, length}; }
    LayoutWish HeightWish(float width) override {
        ++timesAsked;
        // A width below one unit counts as one, which keeps the division defined while the text
        // has no room yet. 400 in a width of 150 gives 2.67, so three lines and a height of 30.
        const float height = 10 * std::ceil(length / std::max(width, 1.0f));
        return {height, height};
    }
    float length;
    int timesAsked = 0;
};

struct LayoutTest : testing::Test {
    SceneObject& Add(SceneObject& parent, Vec2 size = {}) {
        SceneObject& object = parent.AddChild("object");
        // With anchors and pivot at zero, the object sits in the lower left corner of its parent
        // and the size is its real size, not a difference from the parent's.
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, size});
        return object;
    }
    SceneObject& AddElement(SceneObject& parent, Vec2 min, Vec2 preferred, Vec2 flexible = {}) {
        SceneObject& object = Add(parent);
        auto& element = object.AddComponent<LayoutElement>();
        element.SetMin(min);
        element.SetPreferred(preferred);
        element.SetFlexible(flexible);
        return object;
    }
    // Rectangles of the children, from the lower left of their parent.
    static std::vector<Rect> Places(const SceneObject& parent) {
        std::vector<Rect> places;
        parent.VisitChildren([&](SceneObject& child) {
            // Position is that of the pivot, so the lower corner of the child's own rectangle is
            // added and that of the parent taken off.
            const Vec2 corner = child.Position().XY() + child.LocalRect().Min() - parent.LocalRect().Min();
            const Vec2 size = child.Size();
            // Tenths are enough: a third of 940 becomes 313.3 and can be compared exactly with the
            // number in the table.
            const auto round = [](float v) { return std::round(v * 10) / 10; };
            places.push_back({round(corner.x), round(corner.y), round(size.x), round(size.y)});
        });
        return places;
    }
    template <class G>
    G& MakeGroup(Vec2 size) {
        return Add(root, size).AddComponent<G>();
    }
    // Declared in this order because the world is built on the clock and the root is made by the
    // world.
    Clock clock;
    World world{clock};
    SceneObject& root = world.CreateRoot("root");
};

// The group is made only when the loop reaches its case, so the table itself leaves the world
// untouched.
struct GroupCase {
    const char* name;
    std::function<LayoutGroup&(LayoutTest&)> make;
    std::vector<Rect> places;
};

// The numbers of the row and column cases rest on these two: together 20 wide at least and 80 by
// preference, and only the second is flexible, in width alone.
LayoutGroup& FillLine(LayoutTest& test, LayoutGroup& group) {
    test.AddElement(group.Object(), {10, 10}, {30, 20});
    test.AddElement(group.Object(), {10, 10}, {50, 40}, {1, 0});
    return group;
}

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
    const auto row = [](Vec2 size, auto change) {
        // Copies size and change, since the returned function is called after row itself has
        // returned.
        return [=](LayoutTest& t) -> LayoutGroup& {
            auto& group = FillLine(t, t.MakeGroup<Row>(size));
            change(group);
            return group;
        };
    };
    const auto column = [](Vec2 size, auto change) {
        return [=](LayoutTest& t) -> LayoutGroup& {
            auto& group = FillLine(t, t.MakeGroup<Column>(size));
            change(group);
            return group;
        };
    };
    // Cells or boxes of 30 x 20, seven of them.
    const auto boxes = [](auto* kind, Vec2 size, auto change) {
        return [=](LayoutTest& t) -> LayoutGroup& {
            // The pointer serves only to name the group's type, so that change gets a Grid or Flow
            // with its own setters.
            auto& group = t.MakeGroup<std::remove_pointer_t<decltype(kind)>>(size);
            for (int i = 0; i < 3; ++i) t.AddElement(group.Object(), {30, 20}, {30, 20});
            group.SetSpacing({10, 5});
            change(group);
            return group;
        };
    };
    // Null on purpose: these are never followed, only their types are used.
    Grid* const grid = nullptr;
    Flow* const flow = nullptr;
    const auto none = [](LayoutGroup&) {};
    // In a row of 200 the preferred widths take 80 and the flexible child gets the other 120: 50 +
    // 120 = 170. If both expand, each gets 60 more: 90 and 110. At 50 wide, 30 of the 60 units
    // between minimum and preference are there, so each child gets half of its own difference: 10
    // + 20 / 2 = 20 and 10 + 40 / 2 = 30.
    const GroupCase cases[] = {
        {"the flexible one takes what remains", row({200, 100}, none), {{0, 80, 30, 20}, {30, 60, 170, 40}}},
        {"padding and spacing",
         row({200, 100},
             [](LayoutGroup& g) {
                 // The order is left, bottom, right, top. The second child starts at 1 + 30 + 10 =
                 // 41 and is 200 - 41 - 3 = 156 wide; the first one's lower edge is at 100 - 4 -
                 // 20 = 76.
                 g.SetPadding({1, 2, 3, 4});
                 g.SetSpacing({10, 0});
             }),
         {{1, 76, 30, 20}, {41, 56, 156, 40}}},
        {"all expand",
         row({200, 100},
             [](LayoutGroup& g) {
                 g.SetExpandsWidth(true);
                 g.SetExpandsHeight(true);
             }),
         {{0, 0, 90, 100}, {90, 0, 110, 100}}},
        {"narrow: half way to the minimum", row({50, 100}, none), {{0, 80, 20, 20}, {20, 60, 30, 40}}},
        {"too narrow: the minimum, over the edge", row({5, 100}, none), {{0, 80, 10, 20}, {10, 60, 10, 40}}},
        {"reversed",
         row({200, 100}, [](LayoutGroup& g) { g.SetReverse(true); }),
         {{170, 80, 30, 20}, {0, 60, 170, 40}}},
        {"column from the top, in the middle",
         column({100, 100}, [](LayoutGroup& g) { g.SetAlignment(ChildAlignment::CENTER); }),
         {{35, 60, 30, 20}, {0, 20, 100, 40}}},
        {"column at the lower right",
         column({100, 100}, [](LayoutGroup& g) { g.SetAlignment(ChildAlignment::BOTTOM_RIGHT); }),
         {{70, 40, 30, 20}, {0, 0, 100, 40}}},
        {"own sizes, with a share of the room",
         row({200, 100},
             [](LayoutGroup& g) {
                 g.SetControlsWidth(false);
                 g.SetControlsHeight(false);
                 g.SetExpandsWidth(true);
                 g.SetAlignment(ChildAlignment::TOP);
                 // The children keep this size. The 160 units they leave over are shared, which
                 // makes two slots of 100 with a child in the middle of each, at 40 and 140.
                 for (SceneObject* child : g.Object().Children()) child->SetSize({20, 10});
             }),
         {{40, 90, 20, 10}, {140, 90, 20, 10}}},
        {"flexible grid",
         boxes(grid, {100, 100},
               [](Grid& g) {
                   // Two cells and a gap take 90 of the 100 units, a third would need 140.
                   g.SetCellSize({40, 20});
               }),
         {{0, 80, 40, 20}, {50, 80, 40, 20}, {0, 55, 40, 20}}},
        {"fixed rows, centred",
         boxes(grid, {100, 45},
               [](Grid& g) {
                   g.SetCellSize({40, 20});
                   g.SetConstraint(GridConstraint::ROWS);
                   // Three cells in two rows need two columns, 90 wide; the remaining 10 are
                   // halved, so the first starts at 5.
                   g.SetCount(2);
                   g.SetAlignment(ChildAlignment::TOP);
               }),
         {{5, 25, 40, 20}, {55, 25, 40, 20}, {5, 0, 40, 20}}},
        {"columns that fill the width",
         boxes(grid, {1000, 100},
               [](Grid& g) {
                   g.SetPadding({10, 0, 10, 0});
                   g.SetSpacing({20, 0});
                   g.SetConstraint(GridConstraint::COLUMNS);
                   g.SetCount(3);
                   // Each column is (1000 - 2 * 10 - 2 * 20) / 3 wide.
                   g.SetFillsWidth(true);
               }),
         {{10, 0, 313.3f, 100}, {343.3f, 0, 313.3f, 100}, {676.7f, 0, 313.3f, 100}}},
        {"flow wraps", boxes(flow, {80, 100}, none), {{0, 80, 30, 20}, {40, 80, 30, 20}, {0, 55, 30, 20}}},
        {"flow aligns each row",
         boxes(flow, {80, 100}, [](Flow& g) { g.SetAlignment(ChildAlignment::BOTTOM_RIGHT); }),
         {{10, 25, 30, 20}, {50, 25, 30, 20}, {50, 0, 30, 20}}},
        {"even rows",
         boxes(flow, {120, 100},
               [this](Flow& g) {
                   AddElement(g.Object(), {30, 20}, {30, 20});
                   // Three of the four boxes would fit, 110 in 120, but the rows are to be alike:
                   // two and two.
                   g.SetEven(true);
               }),
         {{0, 80, 30, 20}, {40, 80, 30, 20}, {0, 55, 30, 20}, {40, 55, 30, 20}}},
    };
    for (const GroupCase& one : cases) {
        SCOPED_TRACE(one.name);
        const SceneObject& object = one.make(*this).Object();
        world.Settle();
        EXPECT_EQ(Places(object), one.places);
    }
}

TEST_F(LayoutTest, PopupGrowsWithItsText) {
    SceneObject& popup = Add(root, {200, 0});
    popup.AddComponent<Column>().SetPadding({10, 10, 10, 10});
    popup.AddComponent<ContentSizeFitter>().SetHeight(Fit::PREFERRED);
    SceneObject& row = Add(popup);
    row.AddComponent<Row>().SetExpandsWidth(true);
    // Minimum and preference are equal, so this one keeps its 30. The popup's 200 less the padding
    // of 20 leave the text 150.
    AddElement(row, {30, 0}, {30, 0}).Get<LayoutElement>()->SetFlexibleWidth(0);
    Words& words = Add(row).AddComponent<Words>(300.0f);
    SceneObject& button = AddElement(popup, {0, 30}, {50, 30});
    world.Settle();
    EXPECT_EQ(popup.Size().y, 20 + 20 + 30); // 300 in 150 are two lines
    words.SetLength(400);
    world.Settle();
    EXPECT_EQ(popup.Size().y, 20 + 30 + 30);
    button.SetActive(false);
    // Still the old size: hiding the button lays nothing out by itself.
    EXPECT_EQ(popup.Size().y, 80);
    // Laying out the inner row must reach the popup around it as well: 20 of padding and 30 of
    // text.
    world.System<LayoutSystem>().LayOutNow(row);
    EXPECT_EQ(popup.Size().y, 50);

    // Nothing changed, or something that can't matter: nobody is asked.
    const int before = words.timesAsked;
    world.Settle();
    popup.SetPosition({5, 5});
    // The root has no group, so a new child there changes no layout that the text belongs to.
    AddElement(root, {1, 1}, {1, 1});
    world.Settle();
    EXPECT_EQ(words.timesAsked, before);
}

TEST_F(LayoutTest, WhateverChangesIsLaidOut) {
    Row& group = MakeGroup<Row>({100, 10});
    SceneObject& object = group.Object();
    SceneObject& first = AddElement(object, {}, {10, 10});
    SceneObject& second = AddElement(object, {}, {20, 10});
    // Settles first, then gives the left edges in the order of the children.
    const auto starts = [&] {
        world.Settle();
        std::vector<float> result;
        for (const Rect& place : Places(object)) result.push_back(place.x);
        return result;
    };
    using Starts = std::vector<float>;
    EXPECT_EQ(starts(), (Starts{0, 10}));
    second.SetSiblingIndex(0);
    EXPECT_EQ(starts(), (Starts{0, 20}));
    second.Get<LayoutElement>()->SetPreferredWidth(30);
    EXPECT_EQ(starts(), (Starts{0, 30}));
    second.SetActive(false);
    // The hidden child is still listed at index 0, so index 1 is the first one, which has moved up
    // to the edge.
    EXPECT_EQ(starts()[1], 0);
    object.SetActive(false);
    second.SetActive(true);
    // Settling while the group is hidden uses up what was marked; showing it has to bring about
    // the layout on its own.
    world.Settle();
    object.SetActive(true);
    EXPECT_EQ(starts(), (Starts{0, 30}));
    second.Destroy();
    EXPECT_EQ(starts(), (Starts{0}));
    group.SetAlignment(ChildAlignment::TOP_RIGHT);
    EXPECT_EQ(starts(), (Starts{90}));
    object.SetSize({50, 10});
    EXPECT_EQ(starts(), (Starts{40}));
    SceneObject& other = Add(root, {7, 7});
    other.SetParent(&object);
    first.Get<LayoutElement>()->SetIgnoresLayout(true);
    // The newcomer has no component that asks for a size, so it becomes 0 wide and stands at the
    // right edge, 50.
    EXPECT_EQ(starts()[1], 50);
    // A group far below a stretched one follows the size.
    SceneObject& panel = Add(root, {100, 100});
    SceneObject& inner = panel.AddChild("inner");
    inner.SetRectangle(RectSettings::Stretched());
    inner.AddComponent<Column>().SetAlignment(ChildAlignment::BOTTOM_RIGHT);
    AddElement(inner, {}, {10, 10});
    world.Settle();
    // Only the panel is changed. The inner group stretches along to 60, and its child goes to 60 -
    // 10 = 50.
    panel.SetSize({60, 60});
    world.Settle();
    EXPECT_EQ(Places(inner)[0], (Rect{50, 0, 10, 10}));
}

TEST_F(LayoutTest, PicturesAskForTheirSize) {
    auto picture = std::make_shared<Sprite>();
    picture->size = {80, 40};
    SceneObject& column = MakeGroup<Column>({40, 100}).Object();
    auto& image = Add(column).AddComponent<Image>();
    image.SetSprite(picture);
    image.SetKeepsAspect(true);
    world.Settle();
    // Only 40 of the wished 80 are there, so the height follows the width: 40 * 40 / 80 = 20.
    EXPECT_EQ(image.Object().Size(), (Vec2{40, 20}));
    column.SetSize({100, 100});
    world.Settle();
    EXPECT_EQ(image.Object().Size(), (Vec2{80, 40}));
    image.SetBorder({1, 1, 1, 1});
    world.Settle();
    // With a border the picture no longer asks for its own size, and nothing else here does.
    EXPECT_EQ(image.Object().Size(), Vec2());
}

TEST_F(LayoutTest, AspectRatioIsKept) {
    const struct {
        AspectMode mode;
        Vec2 size;
    } cases[] = {{AspectMode::FIT_IN_PARENT, {100, 50}},
                 {AspectMode::ENVELOPE_PARENT, {200, 100}},
                 {AspectMode::WIDTH_CONTROLS_HEIGHT, {30, 15}},
                 {AspectMode::HEIGHT_CONTROLS_WIDTH, {80, 40}}};
    SceneObject& parent = Add(root, {50, 50});
    for (const auto& one : cases) {
        auto& fitter = Add(parent, {30, 40}).AddComponent<AspectRatioFitter>();
        fitter.SetRatio(2);
        fitter.SetMode(one.mode);
    }
    world.Settle();
    // The first two fitters follow the parent and must do so again after this change; the other
    // two go by their own 30 or 40.
    parent.SetSize({100, 100});
    world.Settle();
    // The children were added in the order of the cases, so the index fits both.
    for (std::size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(parent.Children()[i]->Size(), cases[i].size);
}

} // namespace
} // namespace pino
