#include "app/MainLoop.h"

#include <SDL.h>
#include <csignal>

#include "app/WindowLoop.h"
#include "base/Log.h"

namespace pino {
namespace {

using SteadyClock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds FRAME(16);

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
        log::Warning("{}; without a display the client plays by itself", error.what());
        return false;
    }
    ListenToSignals();
    while (loop->IsRunning() && !isToldToEnd) {
        const auto begin = SteadyClock::now();
        if (loop->Step()) continue; // has waited for the screen
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(begin + FRAME - SteadyClock::now());
        if (left.count() > 0) SDL_WaitEventTimeout(nullptr, int(left.count()));
    }
    return true;
}

} // namespace pino
