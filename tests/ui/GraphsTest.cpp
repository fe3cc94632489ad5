/*
 * Checks which marks an axis gets and what line and pie graphs write beside their shapes. The
 * graphs stand in a bare world, and Texts joins all labels below an object into one string, so
 * their order counts as well as their wording. Some inputs are there only to see that the mesh can
 * still be built from them.
 */
#include <gtest/gtest.h>

#include "runtime/World.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Types.h"
#include "ui/graphs/LineGraph.h"
#include "ui/graphs/PieGraph.h"

namespace pino {
namespace {

TEST(Graphs, AxesHaveRoundNumbers) {
    struct Case {
        double low, high;
        int most;
        double least, first, step;
        int count;
    };
    // For 1 to 30 the marks are 0, 5, 10 up to 30, seven in all and within the eight allowed. The
    // outer marks enclose the data: -950 to 12400 gives -5000 to 15000. A range of no width still
    // gets a step, so 7 to 7 becomes 7, 7.5, 8. The fourth number is the smallest step allowed,
    // which makes it -3, -2 for -3.
    for (const Case& c : {Case{1, 30, 8, 1, 0, 5, 7}, {0.12, 0.58, 6, 0, 0.1, 0.1, 6}, {-950, 12400, 6, 0, -5000, 5000, 5},
                          {1, 3, 9, 1, 1, 1, 3}, {7, 7, 5, 0, 7, 0.5, 3}, {-3, -3, 5, 1, -3, 1, 2}}) {
        const Scale scale = Scale::Around(c.low, c.high, c.most, c.least);
        EXPECT_NEAR(scale.first, c.first, 1e-9) << c.low << " to " << c.high;
        EXPECT_NEAR(scale.step, c.step, 1e-9) << c.low << " to " << c.high;
        EXPECT_EQ(scale.count, c.count) << c.low << " to " << c.high;
    }
}

struct GraphTest : testing::Test {
    GraphTest() { RegisterUiTypes(world.System<Templates>().Types()); }
    // All that is written, from the top of the tree.
    static std::string Texts(const SceneObject& object) {
        std::string all;
        for (const Text* text : object.GetAllInChildren<Text>(false)) all += text->GetText() + " ";
        return all;
    }
    Clock clock;
    World world{clock};
};

TEST_F(GraphTest, LinesNameTheirAxes) {
    SceneObject& root = world.CreateRoot("root");
    root.SetSize({300, 150});
    auto& graph = root.AddComponent<LineGraph>();
    EXPECT_EQ(Texts(root), "");
    graph.SetLines({{{{1, 12000}, {2, 9000}, {3, 15500}}, {}}});
    EXPECT_EQ(Texts(root), "5,000 10,000 15,000 20,000 1 2 3 ");
    EXPECT_FALSE(graph.GetMesh(1).Vertices().empty());
    graph.SetHasAxes(false);
    EXPECT_EQ(Texts(root), "");
    constexpr float endless = std::numeric_limits<float>::infinity();
    graph.SetHasAxes(true);
    // The endless value must not stretch the scale: only 12000 and 15500 count, so the marks run
    // from 12,000 to 16,000, while its place 2 stays on the other axis.
    graph.SetLines({{{{1, 12000}, {2, -endless}, {3, 15500}}, {}}});
    EXPECT_EQ(Texts(root), "12,000 14,000 16,000 1 2 3 ");
    graph.SetLines({{{{1, 5}}, {}}}); // a single point, and none
    graph.GetMesh(1);
    graph.SetLines({});
    graph.GetMesh(1);
}

TEST_F(GraphTest, PiesShareOutTheWhole) {
    SceneObject& root = world.CreateRoot("root");
    SceneObject& object = root.AddChild("Graph");
    object.SetSize({200, 200});
    // The pie is not told about this object; it has to find the legend beside it by itself.
    root.AddChild("Legend");
    auto& pie = object.AddComponent<PieGraph>();
    // A negative share counts as 0. The legend names all the slices, even those whose label finds
    // no room on the pie.
    pie.SetSlices({{0.5f, {}, "most"}, {0.41f, {}, "many"}, {0.09f, {}, "few"}, {0, {}, "none"}, {-1, {}, "damaged"}});
    EXPECT_EQ(Texts(object), "most many "); // too little room for the others
    EXPECT_EQ(Texts(*world.Find("Legend")), "most 50% many 41% few 9% none 0% damaged 0% ");
    pie.SetSlices({{0.1f, {}, "tenth"}, {0.6f, {}, "most"}, {0.1f, {}, "another"}, {0.2f, {}, "some"}}); // a little more than 1
    EXPECT_EQ(Texts(object), "tenth most another some ");
    pie.SetSlices({{0, {}, "none"}});
    // The shares add up to 0 here, and dividing by that sum would not give a number.
    EXPECT_EQ(pie.Share(0), 0);
    pie.GetMesh(1);
}

} // namespace
} // namespace pino
