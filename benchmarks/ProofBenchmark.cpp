/*
 * Measures frames of the proof screen: with everything moving, with its list scrolling and at
 * rest, and also the opening of a form. Each benchmark builds its own Proof, whose clock and world
 * advance together by a sixtieth of a second per Frame. Reading the finished vertices ends a timed
 * frame, so the drawing work cannot be left out. One benchmark gives a single finished picture to
 * HandToSdl instead, as a measure to hold the others against.
 */
#include "SdlYardstick.h"
#include "app/PictureTool.h"
#include "devtools/scenes/ProofScreen.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/templates/Templates.h"

namespace pino {
namespace {

// The proof screen as the program shows it: a form, 48 cards of which 12 fly, a list of 10,000 rows.
struct Proof {
    Proof() {
        ShowTemplate(world, "test/proof_desktop");
        // 70 frames are about 1.17 seconds of the screen's time, so what happens just after it is
        // shown stays out of the measurement.
        for (int i = 0; i < 70; ++i) Frame();
    }
    const DrawList& Frame() {
        clock.Step(1 / 60.0);
        world.RunFrame();
        return world.System<Drawing>().Picture();
    }
    // The world is built on the clock, so the clock must be declared first; it then also outlives
    // the world.
    Clock clock;
    World world{clock};
};

void ProofBusyFrame(benchmark::State& state) {
    Proof proof;
    for (auto _ : state) benchmark::DoNotOptimize(proof.Frame().vertices.data());
    state.counters["draw calls"] = static_cast<double>(proof.Frame().calls.size());
}
BENCHMARK(ProofBusyFrame)->Unit(benchmark::kMicrosecond);

void ProofScrolledFrame(benchmark::State& state) {
    Proof proof;
    auto& area = *proof.world.Find("List")->GetInChildren<ScrollArea>();
    for (auto _ : state) {
        area.SetScrolled({0, area.Scrolled().y + 3});
        benchmark::DoNotOptimize(proof.Frame().vertices.data());
    }
}
BENCHMARK(ProofScrolledFrame)->Unit(benchmark::kMicrosecond);

void ProofIdleFrame(benchmark::State& state) {
    Proof proof;
    proof.world.Find("Cards")->SetActive(false); // nothing flies any more
    proof.world.Find("Cards")->Parent()->Require<devtools::ProofScreen>().StopRoutines();
    // What was still under way when the cards and routines stopped gets another 1.17 seconds to
    // settle before timing starts.
    for (int i = 0; i < 70; ++i) proof.Frame();
    for (auto _ : state) benchmark::DoNotOptimize(proof.Frame().vertices.data());
}
BENCHMARK(ProofIdleFrame)->Unit(benchmark::kMicrosecond);

void ProofQuadsToSdl(benchmark::State& state) {
    Proof proof;
    // The picture is made once and the world stands still after that, so only SDL's share is
    // timed.
    HandToSdl(proof.Frame(), state);
}
BENCHMARK(ProofQuadsToSdl)->Unit(benchmark::kMicrosecond);

// A form of about 60 objects, from its template to its first picture.
void PopupOpened(benchmark::State& state) {
    Proof proof;
    SceneObject& canvas = *proof.world.Find("Canvas_Main");
    int count = 0;
    proof.world.Find("Cards")->SetActive(false); // only the form changes the picture
    proof.Frame();
    for (auto _ : state) {
        SceneObject* popup = proof.world.System<Templates>().Instantiate("test/proof_form", &canvas);
        benchmark::DoNotOptimize(proof.Frame().vertices.data());
        // Counting and removing the form are not timed. The extra frame draws the screen without
        // it, so each pass starts from the same picture; the components are counted in the first
        // pass only.
        state.PauseTiming();
        if (count == 0) count = static_cast<int>(popup->GetAllInChildren<Component>().size());
        popup->DestroyNow();
        proof.Frame();
        state.ResumeTiming();
    }
    state.counters["components"] = count;
}
BENCHMARK(PopupOpened)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
