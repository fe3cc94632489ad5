#include "runtime/draw/Window.h"

#include <SDL.h>
#include <stdexcept>

#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"

namespace pino {

Window::Window(World& aWorld, const std::string& title, Vec2 size)
    : world(aWorld), window(nullptr, SDL_DestroyWindow), device(nullptr, SDL_DestroyRenderer) {
    const auto fail = [] { throw std::runtime_error(std::string("no window: ") + SDL_GetError()); };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail();
    window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  static_cast<int>(size.x), static_cast<int>(size.y),
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (window)
        device.reset(
            SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC));
    if (window && !device) device.reset(SDL_CreateRenderer(window.get(), -1, 0));
    if (!device) {
        window.reset();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        fail();
    }
    if (!world.System<Screen>().IsMobile()) SDL_SetWindowMinimumSize(window.get(), 960, 540);
    renderer = MakeRenderer(device.get());
    SDL_AddEventWatch(Watch, this);
    TellScreen();
}

Window::~Window() {
    SDL_DelEventWatch(Watch, this);
    renderer.reset();
    device.reset();
    window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::Watch(void* self, SDL_Event* event) {
    auto& window = *static_cast<Window*>(self);
    if (event->type == SDL_RENDER_DEVICE_RESET) window.areTexturesLost = true;
    if (event->type == SDL_WINDOWEVENT || event->type == SDL_RENDER_DEVICE_RESET) window.isUncovered = true;
    return 0;
}

void Window::TellScreen() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(device.get(), &width, &height);
    auto& screen = world.System<Screen>();
    // The system may change it as well, as when Escape ends a browser's.
    if (wasFullScreen != IsFullScreen(window.get()))
        screen.SetFullScreen(!wasFullScreen);
    else if (screen.IsFullScreen() != wasFullScreen)
        SetFullScreen(window.get(), screen.IsFullScreen());
    wasFullScreen = IsFullScreen(window.get());
    screen.SetSize({static_cast<float>(width), static_cast<float>(height)});
    if (safeInsets) screen.SetSafeInsets(safeInsets());
    float dpi = 0;
    if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window.get()), &dpi, nullptr, nullptr) == 0)
        screen.SetDpi(dpi);
}

bool Window::Draw() {
    if (SDL_GetWindowFlags(window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return false;
    const DrawList& list = world.System<Drawing>().Picture();
    const bool mustShow = isUncovered.exchange(false);
    if (list.version == shown && !mustShow) return false;
    shown = list.version;
    if (areTexturesLost.exchange(false)) renderer->ForgetTextures();
    renderer->Draw(list);
    return true;
}

} // namespace pino
