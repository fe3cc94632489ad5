/*
 * Times layout when a popup is built, when one height in it changes, when a long list is scrolled,
 * and when nothing happens at all. MakePopup supplies the form, and LayoutScene the clock, the
 * world and a canvas of fixed size. The popup benchmarks call Settle directly and so leave out the
 * rest of a frame; the list and the idle scene run whole frames.
 */
#include <benchmark/benchmark.h>

#include "runtime/layout/Fitters.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/RecyclingList.h"

namespace pino {
namespace {

SceneObject& AddElement(SceneObject& parent, Vec2 size) {
    SceneObject& object = parent.AddChild("element");
    object.AddComponent<LayoutElement>().SetPreferred(size);
    return object;
}

// A form of 60 objects: a fitted column of rows, each with a label and a nested column.
SceneObject& MakePopup(World& world, SceneObject& canvas) {
    return world.Build(&canvas, "popup", [](SceneObject& popup) {
        // The width of 400 is fixed, while the height starts at 0 and is left to the
        // ContentSizeFitter, which takes it from the rows.
        popup.SetRectangle({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {400, 0}});
        popup.AddComponent<Column>().SetSpacing({4, 4});
        popup.AddComponent<ContentSizeFitter>().SetHeight(Fit::PREFERRED);
        for (int row = 0; row < 10; ++row) {
            // Each pass adds six objects: the line, its label, the column and three elements. Ten
            // passes make the 60.
            SceneObject& line = popup.AddChild("row");
            line.AddComponent<Row>();
            AddElement(line, {80, 20});
            SceneObject& column = line.AddChild("column");
            column.AddComponent<Column>().SetExpandsWidth(true);
            for (int i = 0; i < 3; ++i) AddElement(column, {50, 10});
        }
    });
}

struct LayoutScene {
    Clock clock;
    World world{clock};
    SceneObject& canvas = world.CreateRoot("canvas");
    LayoutScene() { canvas.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {1000, 600}}); }
    void Frame() {
        clock.Step(1 / 60.0);
        world.RunFrame();
    }
};

void PopupMadeAndLaidOut(benchmark::State& state) {
    LayoutScene scene;
    for (auto _ : state) {
        SceneObject& popup = MakePopup(scene.world, scene.canvas);
        scene.world.Settle();
        // Taking the popup away is not timed. Settling once more finishes the removal, so that
        // each pass starts with an empty canvas.
        state.PauseTiming();
        popup.Destroy();
        scene.world.Settle();
        state.ResumeTiming();
    }
}
BENCHMARK(PopupMadeAndLaidOut)->Unit(benchmark::kMicrosecond);

void PopupLaidOutAgain(benchmark::State& state) {
    LayoutScene scene;
    SceneObject& popup = MakePopup(scene.world, scene.canvas);
    // AddElement has made 40 of these, four for each row, so index 20 exists.
    auto& element = *popup.GetAllInChildren<LayoutElement>()[20];
    for (float width = 10; auto _ : state) {
        // Gives 20, 10, 20 and so on, since 30 - 10 = 20 and 30 - 20 = 10. A height that stayed
        // the same could leave nothing to lay out.
        element.SetPreferredHeight(width = 30 - width);
        scene.world.Settle();
    }
}
BENCHMARK(PopupLaidOutAgain)->Unit(benchmark::kMicrosecond);

struct Rows : Component, IListSource {
    explicit Rows(int aCount) : count(aCount) {}
    int CellCount() override { return count; }
    // Sizes repeat as 20, 30, 40: index 4 gives 20 + 1 * 10 = 30. As they differ, a position
    // cannot be turned into an index by one division.
    float CellSize(int index) override { return 20 + index % 3 * 10; }
    std::string CellTemplate(int index) override { return index % 2 ? "even" : "odd"; }
    void FillCell(SceneObject& cell, int index) override {
        // Relies on the LayoutElement that the cell maker in ListScrolled adds to each cell.
        cell.Get<LayoutElement>()->SetPreferredWidth(index % 100);
    }
    int count;
};

// The time of a frame must not grow with the count.
void ListScrolled(benchmark::State& state) {
    LayoutScene scene;
    SceneObject& object = scene.canvas.AddChild("list");
    object.SetRectangle(RectSettings::Stretched());
    object.AddComponent<ScrollArea>();
    auto& list = object.AddComponent<RecyclingList>();
    // Ignores the template's name, so "odd" and "even" cells are built alike.
    list.SetMakeCell([](const std::string&, SceneObject& parent) {
        SceneObject& cell = parent.AddChild("cell");
        cell.AddComponent<Row>();
        cell.AddComponent<LayoutElement>();
        for (int i = 0; i < 5; ++i) AddElement(cell, {50, 20});
        return &cell;
    });
    list.SetSource(scene.canvas.AddComponent<Rows>(static_cast<int>(state.range(0))));
    list.Reload();
    scene.Frame();
    for (float step = 15; auto _ : state) {
        const float position = list.Position() + step;
        // Turns round once an end is passed; the position beyond it is still handed to the list
        // this one time.
        if (position < 0 || position > list.Range()) step = -step;
        list.SetPosition(position);
        scene.Frame();
    }
    state.counters["cells"] = list.LastVisible() - list.FirstVisible() + 1;
}
BENCHMARK(ListScrolled)->Arg(100)->Arg(10000)->Arg(1000000)->Unit(benchmark::kMicrosecond);

void IdleLayoutFrame(benchmark::State& state) {
    LayoutScene scene;
    for (int i = 0; i < 20; ++i) {
        SceneObject& popup = MakePopup(scene.world, scene.canvas);
        popup.AddComponent<ScrollArea>().SetContent(*popup.Children().front());
    }
    // The first layout of all the popups happens here, before the timing starts.
    scene.Frame();
    for (auto _ : state) scene.Frame();
}
BENCHMARK(IdleLayoutFrame)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
