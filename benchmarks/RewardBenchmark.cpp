/*
 * Measures the main thread's frames on a phone-sized screen while wins are played out: a slot
 * machine, flying chips and a chest. Each benchmark makes a WinningPlayer, which opens the right
 * screen, and gives Play a function that starts the win. Play starts it again at regular intervals
 * and times the frames between. Besides the benchmark's average it reports the slowest frame,
 * since one long frame is lost in an average over 3000.
 */
#include <benchmark/benchmark.h>
#include <optional>

#include "ThreadTime.h"
#include "events/RewardEvent.h"
#include "practice/Features.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"
#include "shop/rewards/KavrinItem.h"
#include "support/ClientDriver.h"
#include "ui/LobbyUIReferences.h"

// What a frame costs on a phone while something is won: everything that the main thread does, the practice service included.

namespace pino {
namespace {

struct WinningPlayer {
    // The profile question has to be cancelled before the screen's button is clicked. The size is
    // set before either click, so the screens open in their mobile form.
    explicit WinningPlayer(const char* screen)
        : driver({}, {.computerPlayers = 10, .chips = 100000, .rounds = 20}), world(driver.client.GetWorld()) {
        world.System<Screen>().SetMobile(true);
        world.System<Screen>().SetSize({390, 844});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.Click(screen, 20);
        driver.Run(7);
    }
    // `begin` again and again, so many seconds apart.
    void Play(benchmark::State& state, double seconds, const std::function<void()>& begin) {
        double slowest = 0;
        int left = 0;
        for (auto _ : state) {
            // left is 0 at first, so the win starts in the first frame. With 9 seconds left
            // becomes 540, and the frame that finds it at 0 again is the 541st after; 3000 frames
            // thus hold six wins.
            if (left-- == 0) {
                state.PauseTiming();
                // Starting the win is outside both the benchmark's timing and the slowest frame;
                // only its effects in the frames that follow are counted.
                begin();
                left = int(seconds * 60);
                state.ResumeTiming();
            }
            const double start = ThreadTime();
            driver.client.Step(1 / 60.0);
            benchmark::DoNotOptimize(world.System<Drawing>().Picture().vertices.data());
            slowest = std::max(slowest, ThreadTime() - start);
        }
        // ThreadTime gives milliseconds, hence the factor: 4.2 becomes 4200 microseconds.
        state.counters["slowest_us"] = 1000 * slowest;
    }
    // world refers into the driver's client, so driver must be declared first.
    ClientDriver driver;
    World& world;
};

void SlotMachineWins(benchmark::State& state) {
    WinningPlayer player("Button_Slotmachine");
    player.Play(state, 9, [&] {
        player.driver.Service().Features().slots.switches.nextLine = "III"; // the most there is
        player.driver.Click("Button_Play");
    });
}
BENCHMARK(SlotMachineWins)->Unit(benchmark::kMicrosecond)->Iterations(3000);

void ChipsFly(benchmark::State& state) {
    WinningPlayer player("Button_Shop");
    player.Play(state, 12, [&] {
        auto chips = std::make_shared<KavrinItemData>();
        chips->iconSprite = player.world.System<Sprites>().Get("icons/icn_chip_64x64");
        chips->giftAmount = 300;
        chips->speed = 0.25, chips->interval = 0.03;
        // The middle of the 390 by 844 screen that the constructor sets.
        chips->giftPosition = {195, 422, 0};
        chips->target = player.world.System<LobbyUIReferences>().Find("chipsButton");
        player.driver.Dispatch(RewardEvent::ITEM_RECEIVED, KavrinItemPtr(chips));
    });
}
BENCHMARK(ChipsFly)->Unit(benchmark::kMicrosecond)->Iterations(3000);

void ChestOpens(benchmark::State& state) {
    WinningPlayer player("Button_Shop");
    player.Play(state, 10, [&] { player.driver.Click("Button_Chest"); });
}
BENCHMARK(ChestOpens)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace
} // namespace pino
