#include "app/MainLoop.h"

#include <SDL.h>
#include <csignal>
#include <thread>

#include "app/Client.h"
#include "app/WindowLoop.h"
#include "base/Log.h"

namespace pino {
namespace {

using SteadyClock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds FRAME(16); // 60 a second, also on faster screens
// While nothing moves: connections are looked after ten times a second.
constexpr double LONGEST_REST = 0.08;
constexpr std::chrono::milliseconds TIME_TO_CALM(250); // one thing leads to the next

volatile std::sig_atomic_t isToldToEnd = 0;

void ListenToSignals() {
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isToldToEnd = 1; });
}

} // namespace

bool RunInWindow(Client& client, Vec2 size) {
    std::unique_ptr<WindowLoop> loop;
    try {
        loop = std::make_unique<WindowLoop>(client, size);
    } catch (const std::exception& error) {
        log::Warning("{}", error.what());
        return false;
    }
    ListenToSignals();
    World& world = client.GetWorld();
    world.Queue().SetWake([] {
        SDL_Event event{.type = SDL_USEREVENT};
        SDL_PushEvent(&event);
    });
    auto next = SteadyClock::now(), lastChange = next;
    while (loop->IsRunning() && !isToldToEnd) {
        const bool hasChanged = loop->Step(); // which waits for the screen
        const auto now = SteadyClock::now();
        if (hasChanged) lastChange = now;
        next = std::max(next + FRAME, now);
        std::this_thread::sleep_until(next);
        if (now - lastChange < TIME_TO_CALM) continue;
        if (const int rest = int(std::min(world.Rest(), LONGEST_REST) * 1000)) SDL_WaitEventTimeout(nullptr, rest);
    }
    world.Queue().SetWake(nullptr);
    return true;
}

} // namespace pino
