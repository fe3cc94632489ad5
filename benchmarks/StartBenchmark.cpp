#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <thread>

#include "app/Client.h"
#include "devtools/Driver.h"
#include "runtime/draw/Drawing.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"

namespace pino {
namespace {

using Time = std::chrono::steady_clock;

// From the first line of the program until a new player can press a button, with the practice service and at 60 frames
// a second; without a window, so that neither its opening nor the graphics card is in it. Run each alone: the peak of
// the memory is the whole process's.
void StartWithoutWindow(benchmark::State& state, Vec2 size, bool isMobile) {
    for (auto _ : state) {
        Client client;
        World& world = client.GetWorld();
        world.System<Screen>().SetMobile(isMobile);
        world.System<Screen>().SetSize(size);
        client.Start();
        const Driver driver(world, client.GetClock());
        const auto isReady = [&] {
            const SceneObject* button = driver.FindShown("POPUP_ASK_FOR_PROFILE/Button_Cancel");
            return button && world.System<Input>().IsReachable(*button);
        };
        while (!isReady()) {
            const auto end = Time::now() + std::chrono::microseconds(16667);
            client.Step(1 / 60.0);
            benchmark::DoNotOptimize(world.System<Drawing>().Picture().vertices.data());
            std::this_thread::sleep_until(end);
        }
    }
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    state.counters["peak MB"] = double(used.ru_maxrss) / 1024;
}
BENCHMARK_CAPTURE(StartWithoutWindow, mobile, Vec2{390, 844}, true)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
BENCHMARK_CAPTURE(StartWithoutWindow, desktop, Vec2{1280, 800}, false)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

} // namespace
} // namespace pino
