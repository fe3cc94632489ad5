#include <algorithm>
#include <benchmark/benchmark.h>
#include <cstdio>
#include <fstream>
#include <malloc.h>
#include <thread>

#include "OpenPopups.h"
#include "ThreadTime.h"
#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Beginner.h"
#include "practice/lobby/Lobby.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "support/ClientDriver.h"

// Whole games for chips, one after the other, from the start of the program: drawn ahead as in a window, 60 frames a
// second, with the practice service that plays in the same frames.

namespace pino {
namespace {

struct EveningFrame {
    double client, service; // milliseconds of the main thread
    double time;
    std::string showing;

    double Work() const { return client + service; }
};

// What was asked for and written to. Of free memory the system has nothing back yet.
double UsedMegabytes() {
    std::ifstream file("/proc/self/smaps_rollup");
    std::string word;
    while (file >> word && word != "Anonymous:") {}
    double kilobytes = 0;
    file >> kilobytes;
    return kilobytes / 1024 - double(mallinfo2().fordblks) / (1 << 20);
}

class Evening {
public:
    Evening(Vec2 size, bool isMobile) : client({.language = "en"}, PracticeOptions{.seed = 1, .worksAside = true, .chips = 100000, .rounds = 1000}) {
        world.System<Screen>().SetMobile(isMobile);
        world.System<Screen>().SetSize(size);
        world.System<Sprites>().DrawAhead();
        world.System<Templates>().LoadAhead();
        client.Start();
        Expect([&] { return IsInLobby() && driver.FindShown("Text_Chips"); });
        driver.Run(3);
    }

    void PlayGame() {
        auto& service = *client.Practice();
        service.Lobby().Open(*service.FindPlayer(client.Context().GetInstance<IServer>()->MyName()), {.stake = 5});
        Expect([&] { return !IsInLobby(); });
        Expect([&] { return IsInLobby(); });
        driver.Run(3);
    }

    // The slowest first; from then on they are counted anew.
    std::vector<EveningFrame> TakeFrames() {
        std::ranges::sort(frames, std::greater(), &EveningFrame::Work);
        return std::exchange(frames, {});
    }

private:
    bool IsInLobby() const { return client.Context().GetInstance<RoomModel>()->currentRoom == RoomType::LOBBY; }

    void Expect(const std::function<bool()>& isThere) {
        const double end = client.GetClock().FrameTime() + 3600;
        while (!isThere()) {
            if (client.GetClock().FrameTime() > end) throw std::runtime_error("the game does not go on");
            CloseOthers();
            if (const auto wish = beginner.Next()) driver.ClickAt(wish->place);
            driver.Run(0.3);
        }
    }

    // What a beginner does not meet in his first game.
    void CloseOthers() {
        for (const char* button : {"POPUP_MESSAGE/Image_Button_Popup_Close", "POPUP_MESSAGE/Button_OK", "POPUP_RATEUS_QUESTION/Button_Close"}) {
            const SceneObject* object = driver.FindShown(button);
            if (const auto place = object ? driver.FindPlace(*object) : std::nullopt) return driver.ClickAt(*place);
        }
    }

    void Step(double seconds) {
        const int count = std::max(1, int(std::lround(seconds * 60)));
        for (int i = 0; i < count; ++i) RunFrame(seconds / count);
    }

    void RunFrame(double seconds) {
        client.GetClock().Step(seconds);
        const double begin = ThreadTime();
        client.RunServices();
        const double middle = ThreadTime();
        world.RunFrame();
        benchmark::DoNotOptimize(world.System<Drawing>().Picture().vertices.data());
        const double end = ThreadTime();
        frames.push_back({end - middle, middle - begin, client.GetClock().FrameTime(), end - begin > 2 ? OpenPopups(world) : ""});
        // What is drawn beside the frames has as much time as a player's screen gives it.
        for (int i = 0; i < 160 && world.System<Sprites>().IsDrawing(); ++i)
            std::this_thread::sleep_for(std::chrono::microseconds(100));
    }

    mutable Client client;
    World& world = client.GetWorld();
    Driver driver{world, [this](double seconds) { Step(seconds); }};
    Beginner beginner{world};
    std::vector<EveningFrame> frames;
};

// Before all others, which would leave free memory behind.
void MemoryOfGames(benchmark::State& state, Vec2 size, bool isMobile) {
    for (auto _ : state) {
        Evening evening(size, isMobile);
        for (int game = 1; game <= 12; ++game) {
            evening.PlayGame();
            evening.TakeFrames();
            if (game == 1) state.counters["MB after 1"] = UsedMegabytes();
        }
        state.counters["MB after 12"] = UsedMegabytes();
    }
}
BENCHMARK_CAPTURE(MemoryOfGames, desktop, Vec2{1280, 800}, false)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(MemoryOfGames, phone, Vec2{1170, 2532}, true)->Unit(benchmark::kMillisecond)->Iterations(1);

// Four equal evenings of some games. Others work on the machine, too: each game counts as it went best.
void SlowestFramesOfGames(benchmark::State& state, Vec2 size, bool isMobile) {
    constexpr std::size_t games = 3;
    std::vector<std::vector<EveningFrame>> best(games);
    for (auto _ : state) {
        Evening evening(size, isMobile);
        for (auto& known : best) {
            evening.PlayGame();
            auto frames = evening.TakeFrames();
            if (known.empty() || frames.front().Work() < known.front().Work()) known = std::move(frames);
        }
    }
    double slowest = 0;
    for (std::size_t game = 0; game < games; ++game) {
        for (std::size_t i = 0; i < 8; ++i) {
            const EveningFrame& frame = best[game][i];
            std::printf("game %zu: %6.2f ms, %6.2f of them the service's, at %7.2f s%s\n", game + 1, frame.Work(), frame.service, frame.time,
                        frame.showing.c_str());
        }
        slowest = std::max(slowest, best[game].front().Work());
    }
    state.counters["slowest ms"] = slowest;
}
BENCHMARK_CAPTURE(SlowestFramesOfGames, desktop, Vec2{1280, 800}, false)->Unit(benchmark::kMillisecond)->Iterations(4);
BENCHMARK_CAPTURE(SlowestFramesOfGames, phone, Vec2{1170, 2532}, true)->Unit(benchmark::kMillisecond)->Iterations(4);

} // namespace
} // namespace pino
