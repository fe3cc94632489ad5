#include <benchmark/benchmark.h>

#include "SdlYardstick.h"
#include "app/PictureTool.h"
#include "runtime/draw/Drawing.h"

// What a frame at the table costs: all cards of four players, lying still and flying, against the table without cards.

namespace pino {
namespace {

struct Table {
    explicit Table(double age) {
        ShowTemplate(world, "test/table_4");
        while (clock.FrameTime() < age) Frame();
    }
    const DrawList& Frame() {
        clock.Step(1 / 60.0);
        world.RunFrame();
        return world.System<Drawing>().Picture();
    }
    SceneObject& Cards() { return *world.Find("GAME_VIEW"); }
    Clock clock;
    World world{clock};
};

// Each frame is drawn anew, as when somebody's turn or a light changes.
void Run(benchmark::State& state, Table& table) {
    SceneObject& seat = *table.world.Find("Active_Indicator");
    bool isWide = false;
    for (auto _ : state) {
        seat.SetScale({(isWide = !isWide) ? 1.01f : 1, 1, 1});
        benchmark::DoNotOptimize(table.Frame().vertices.data());
    }
    state.counters["quads"] = static_cast<double>(table.Frame().vertices.size()) / 4;
}

void EmptyTableFrame(benchmark::State& state) {
    Table table(4);
    table.Cards().Destroy();
    Run(state, table);
}
BENCHMARK(EmptyTableFrame)->Unit(benchmark::kMicrosecond);

void FullTableFrame(benchmark::State& state) {
    Table table(4);
    Run(state, table);
}
BENCHMARK(FullTableFrame)->Unit(benchmark::kMicrosecond);

// Most cards are in the air in the second after the first one has left.
void DealingFrame(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto table = std::make_unique<Table>(0.5);
        state.ResumeTiming();
        for (int i = 0; i < 60; ++i) benchmark::DoNotOptimize(table->Frame().vertices.data());
        state.PauseTiming();
        table = nullptr;
        state.ResumeTiming();
    }
}
BENCHMARK(DealingFrame)->Unit(benchmark::kMicrosecond)->Name("DealingFrame, 60 at once");

void TableToSdl(benchmark::State& state) {
    Table table(4);
    HandToSdl(table.Frame(), state);
}
BENCHMARK(TableToSdl)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
