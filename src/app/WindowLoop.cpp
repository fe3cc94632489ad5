#include "app/WindowLoop.h"

#include <SDL.h>

#include "app/Client.h"
#include "base/Machine.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/links/WebService.h"
#include "runtime/draw/Sprites.h"
#include "runtime/draw/Window.h"
#include "runtime/input/SdlInput.h"
#include "runtime/sound/SoundPlayer.h"
#include "runtime/templates/Templates.h"

namespace pino {

static constexpr const char* placeKey = "window";

WindowLoop::WindowLoop(Client& aClient, std::optional<Vec2> size)
    : client(aClient), window(std::make_unique<Window>(aClient.GetWorld(), "Pinochle", size)), last(MachineTime()), lastUse(last) {
    World& world = client.GetWorld();
    auto& input = world.System<Input>();
    auto device = OpenInput(input, window->Handle());
    events = device.get();
    input.SetDevice(std::move(device));
    world.System<SoundPlayer>().SetDevice(OpenSoundDevice());
    world.System<WebService>().onOpen = [this](const std::string& url) { OpenInSystem(client.AddressOutside(url)); };
    window->TellScreen();
    world.System<Sprites>().DrawAhead();
    world.System<Templates>().LoadAhead();
    client.Start(); // the keyring may ask for its password first
    if (!size) memory = client.Preferences();
    if (memory) window->PutBack(memory->Get(placeKey).value_or(""));
    SDL_ShowWindow(window->Handle());
    if (!size) FitIntoDesktop(window->Handle());
}

WindowLoop::~WindowLoop() {
    if (memory) memory->Set(placeKey, window->Place());
    World& world = client.GetWorld();
    world.System<Input>().SetDevice(std::make_unique<InputDevice>()); // the old one ends with the window
    world.System<SoundPlayer>().SetDevice(nullptr);
}

bool WindowLoop::IsRunning() const {
    return client.IsRunning() && !isClosed;
}

// About 60 a second, and each for as many of the screen's own pictures as the others, or what moves would stutter.
int WindowLoop::FrameLength() const {
    SDL_DisplayMode screen{};
    SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window->Handle())), &screen);
    const int rate = std::max(60, screen.refresh_rate), pictures = (rate + 3) / 60; // 119 are two
    return pictures * 1'000'000 / rate - 100;                                       // drawing waits for the screen
}

void WindowLoop::StepTime(double longest) {
    const double now = MachineTime(), seconds = now - std::exchange(last, now);
    if (seconds - longest > 60) { // the machine has slept
        isBack = true;
        window->DrawAnew(); // some graphics cards lose their memory by it, and tell nobody
    }
    client.GetClock().Step(std::min(seconds, longest), seconds, std::chrono::system_clock::now());
}

bool WindowLoop::Step() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) isClosed = true;
        isBack |= event.type == SDL_APP_DIDENTERFOREGROUND;
        if (!events->Handle(event)) continue;
        const double now = MachineTime();
        isBack |= now - std::exchange(lastUse, now) > 3600; // he had left the window open, such as over night
    }
    // Desktops tell nothing but this.
    const bool isMinimized = SDL_GetWindowFlags(window->Handle()) & SDL_WINDOW_MINIMIZED;
    isBack |= std::exchange(wasMinimized, isMinimized) && !isMinimized;
    window->TellScreen();
    StepTime(0.1); // after a pause of the machine nothing jumps
    if (std::exchange(isBack, false)) {
        lastUse = last; // he comes back once
        client.OnReturn();
    }
    client.RunFrame();
    return window->Draw();
}

} // namespace pino
