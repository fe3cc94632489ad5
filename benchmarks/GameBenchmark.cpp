#include <algorithm>
#include <benchmark/benchmark.h>
#include <cstdio>
#include <thread>

#include "OpenPopups.h"
#include "ThreadTime.h"
#include "app/Journey.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "support/ClientDriver.h"

// A new player's first game on a phone, 60 frames a second: what its slowest frames cost the main thread, from the
// scene's work to the finished list of triangles. The practice service, which real players meet elsewhere, is left out.
// The same game is played several times, and each frame counts with its least time: others work on the machine, too.

namespace pino {
namespace {

struct Frame {
    double milliseconds, time;
    std::string showing;
};

void SlowestFrames(benchmark::State& state) {
    std::vector<Frame> frames;
    int blurred = 0;
    for (auto _ : state) {
        Client client({}, PracticeOptions{.seed = 1});
        World& world = client.GetWorld();
        world.System<Screen>().SetMobile(true);
        world.System<Screen>().SetSize({390, 844});
        world.System<Sprites>().DrawAhead();
        world.System<Templates>().LoadAhead();
        std::size_t number = 0;
        const auto frame = [&](double seconds) {
            client.GetClock().Step(seconds);
            client.RunServices();
            const double begin = ThreadTime();
            world.RunFrame();
            benchmark::DoNotOptimize(world.System<Drawing>().Picture().vertices.data());
            const double milliseconds = ThreadTime() - begin;
            blurred += world.System<Sprites>().Blurred() != nullptr;
            if (number == frames.size()) frames.push_back({1e9, client.GetClock().FrameTime(), OpenPopups(world)});
            frames[number].milliseconds = std::min(frames[number].milliseconds, milliseconds);
            ++number;
            // What is drawn beside the frames has as much time as a player's screen gives it.
            for (int i = 0; i < 160 && world.System<Sprites>().IsDrawing(); ++i)
                std::this_thread::sleep_for(std::chrono::microseconds(100));
        };
        PlayJourney(client, {}, [&](double seconds) {
            const int count = std::max(1, int(std::lround(seconds * 60)));
            for (int i = 0; i < count; ++i) frame(seconds / count);
        });
    }
    std::ranges::sort(frames, std::greater(), &Frame::milliseconds);
    for (std::size_t i = 0; i < 15; ++i)
        std::printf("%6.2f ms at %6.2f s%s\n", frames[i].milliseconds, frames[i].time, frames[i].showing.c_str());
    state.counters["slowest ms"] = frames.front().milliseconds;
    state.counters["frames over 4 ms"] =
        double(std::ranges::count_if(frames, [](const Frame& frame) { return frame.milliseconds > 4; }));
    state.counters["frames with a blurred picture"] = double(blurred) / double(state.iterations());
    state.counters["frames"] = double(frames.size());
}
BENCHMARK(SlowestFrames)->Unit(benchmark::kMillisecond)->Iterations(5);

} // namespace
} // namespace pino
