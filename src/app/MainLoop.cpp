#include "app/MainLoop.h"

#include <SDL.h>
#include <csignal>

#include "app/Client.h"
#include "base/Log.h"
#include "core/links/WebService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/draw/Window.h"
#include "runtime/input/SdlInput.h"
#include "runtime/sound/SoundPlayer.h"

namespace pino {
namespace {

using SteadyClock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds FRAME(16);

volatile std::sig_atomic_t isToldToEnd = 0;

void ListenToSignals() {
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isToldToEnd = 1; });
}

// Moves the client's time on to now.
class TimeFeed {
public:
    explicit TimeFeed(Clock& aClock) : clock(aClock) {}
    void Step() {
        const auto now = SteadyClock::now();
        const double seconds = std::chrono::duration<double>(now - last).count();
        last = now;
        // After a pause of the machine nothing jumps.
        clock.Step(std::min(seconds, 0.1), seconds, std::chrono::system_clock::now());
    }

private:
    Clock& clock;
    SteadyClock::time_point last = SteadyClock::now();
};

} // namespace

bool RunInWindow(Client& client, Vec2 size) {
    World& world = client.GetWorld();
    std::unique_ptr<Window> opened;
    try {
        opened = std::make_unique<Window>(world, "Pinochle", size);
    } catch (const std::exception& error) {
        log::Warning("{}; without a display the client plays by itself", error.what());
        return false;
    }
    Window& window = *opened;
    auto& input = world.System<Input>();
    auto device = std::make_unique<SdlInput>(input, window.Handle());
    SdlInput& events = *device;
    input.SetDevice(std::move(device));
    world.System<SoundPlayer>().SetDevice(OpenSoundDevice());
    world.System<WebService>().onOpen = OpenInSystem;
    window.TellScreen();
    client.Start();

    ListenToSignals();
    TimeFeed time(client.GetClock());
    while (client.IsRunning() && !isToldToEnd) {
        const auto begin = SteadyClock::now();
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            if (event.type == SDL_QUIT) isToldToEnd = 1;
            if (event.type == SDL_APP_DIDENTERFOREGROUND)
                client.Context().GetInstance<IAnalyticsService>()->Track(AnalyticsEventType::LOGIN_OPEN_APP);
            events.Handle(event);
        }
        window.TellScreen();
        time.Step();
        client.RunFrame();
        if (window.Draw()) continue; // has waited for the screen
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(begin + FRAME - SteadyClock::now());
        if (left.count() > 0) SDL_WaitEventTimeout(nullptr, int(left.count()));
    }
    input.SetDevice(std::make_unique<InputDevice>()); // the old one ends with the window
    world.System<SoundPlayer>().SetDevice(nullptr);
    return true;
}

} // namespace pino
