#include "app/MainLoop.h"

#include <SDL.h>
#include <thread>

#include "app/Client.h"
#include "app/WindowLoop.h"
#include "base/Log.h"
#include "practice/PracticeService.h"

namespace pino {
namespace {

using SteadyClock = std::chrono::steady_clock;
constexpr int CALM = 3; // frames that look like the one before: one thing leads to the next

// False when the time is over.
bool WaitForEvent(double seconds) {
    constexpr double longest = 1'000'000; // in milliseconds SDL could not count more
    return seconds > longest ? SDL_WaitEvent(nullptr) : SDL_WaitEventTimeout(nullptr, int(std::ceil(seconds * 1000)));
}

} // namespace

bool RunInWindow(Client& client, std::optional<Vec2> size) {
    std::unique_ptr<WindowLoop> loop;
    try {
        loop = std::make_unique<WindowLoop>(client, size);
    } catch (const std::exception& error) {
        log::Warning("{}", error.what());
        return false;
    }
    World& world = client.GetWorld();
    world.Queue().SetWake([] {
        SDL_Event event{.type = SDL_USEREVENT};
        SDL_PushEvent(&event);
    });
    auto next = SteadyClock::now();
    int calm = 0;
    while (loop->IsRunning()) {
        calm = loop->Step() ? 0 : calm + 1; // which waits for the screen
        const double rest = calm < CALM ? 0 : std::min(world.Rest(), client.Practice() ? client.Practice()->Rest() : NEVER);
        if (rest > 0) {
            if (WaitForEvent(rest)) calm = 0;
            loop->SkipTime(rest);
        } else {
            next = std::max(next + std::chrono::microseconds(loop->FrameLength()), SteadyClock::now());
            std::this_thread::sleep_until(next);
        }
    }
    world.Queue().SetWake(nullptr);
    return true;
}

} // namespace pino
