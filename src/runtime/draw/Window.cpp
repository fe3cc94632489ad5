/*
 * Opens the program's window through SDL and keeps it in step with the Screen system, which holds
 * its size, resolutions and graphics data, and with the Drawing system, whose picture it shows.
 * Opening goes from the video subsystem to the window, its device and the Renderer, and closing
 * goes back the same way. TellScreen comes before the world's frame, so that the scene is laid out
 * for the current size, and Draw after it. An SDL event watch leaves Draw two atomic flags, which
 * make it draw even an unchanged picture.
 */
#include "runtime/draw/Window.h"

#include <SDL.h>
#include <cstdio>
#include <stdexcept>

#include "base/AssetFiles.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Picture.h"
#include "runtime/layout/Screen.h"

namespace pino {

namespace {

// Two thirds of the display's height: the same window would be hard to read on a large one.
Vec2 UsualSize() {
    SDL_Rect room{0, 0, 0, 0};
    SDL_GetDisplayUsableBounds(0, &room);
    // A display with 2560 x 1400 usable gives min(1400, 1440) * 2 / 3, about 933, and so a width
    // of 1659. With 1920 x 1040 it would be 693, so 720 holds. So it does if the bounds stay zero.
    const float height = std::max(720.f, std::min(float(room.h), float(room.w) * 9 / 16) * 2 / 3);
    return {height * 16 / 9, height};
}

} // namespace

Window::Window(World& aWorld, const std::string& title, std::optional<Vec2> wanted)
    : world(aWorld), window(nullptr, SDL_DestroyWindow), device(nullptr, SDL_DestroyRenderer) {
    const auto fail = [] { throw std::runtime_error(std::string("no window: ") + SDL_GetError()); };
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str()); // in the system's list of volumes, and of what keeps the screen awake
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail();
    // Where there is no display SDL may draw for nobody.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
        // The destructor does not run when the constructor throws, so each way out from here has
        // to undo the initialisation itself.
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("no window: there is no display");
    }
    const Vec2 size = wanted ? *wanted : UsualSize();
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // or some desktops lose their effects while it is open
    // Hidden, so that PutBack can still move it unseen. With high DPI these sizes may be fewer
    // than the pixels drawn.
    window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  static_cast<int>(size.x), static_cast<int>(size.y),
                                  SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (window)
        device.reset(
            SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC));
    // Any driver will do when none is accelerated and waits for the screen.
    if (window && !device) device.reset(SDL_CreateRenderer(window.get(), -1, 0));
    if (!device) {
        window.reset();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        fail();
    }
    if (!world.System<Screen>().IsMobile()) SDL_SetWindowMinimumSize(window.get(), 960, 540);
    SetIcon();
    // Needs the device: creating it is what may make an OpenGL context current.
    AskCard();
    ListResolutions();
    world.System<Screen>().onResolutionWanted.AddListener(this, &Window::SetResolution);
    renderer = MakeRenderer(device.get());
    // SDL keeps the bare pointer, so the destructor must remove the watch with the same function
    // and pointer.
    SDL_AddEventWatch(Watch, this);
    TellScreen();
}

// The watch goes first, or events from the closing window would reach an object half gone. The
// resets are written out because the members would otherwise be destroyed only after this body,
// when video has already been shut down.
Window::~Window() {
    SDL_DelEventWatch(Watch, this);
    renderer.reset();
    device.reset();
    window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// By which the player finds it among his other programs.
void Window::SetIcon() {
    constexpr int size = 128;
    const auto file = ReadFile(AssetPath("icons/pinochle.svg"));
    auto icon = file ? DrawSvg(*file, size, size) : std::nullopt;
    if (!icon) return;
    // The surface borrows the icon's pixels, 512 bytes a row, so the icon must outlive it. Freeing
    // the surface leaves them alone.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->data.data(), size, size, 32, size * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window.get(), surface);
    SDL_FreeSurface(surface);
}

// Only OpenGL tells, and not everywhere how much memory there is.
void Window::AskCard() {
    const auto tell = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const auto count = reinterpret_cast<void (*)(unsigned, int*)>(SDL_GL_GetProcAddress("glGetIntegerv"));
    if (!SDL_GL_GetCurrentContext() || !tell || !count) return;
    Screen::Graphics& graphics = world.System<Screen>().graphics;
    if (const char* card = tell(0x1F01)) graphics.card = card; // GL_RENDERER
    const std::string version = tell(0x8B8C) ? tell(0x8B8C) : ""; // GL_SHADING_LANGUAGE_VERSION: "4.60 NVIDIA"
    // "4.60 NVIDIA" becomes 4 * 100 + 60 = 460. Words before the first digit are skipped, and
    // without two numbers the field stays as it was.
    int major = 0, minor = 0;
    if (const auto digits = version.find_first_of("0123456789");
        digits != version.npos && std::sscanf(&version[digits], "%d.%2d", &major, &minor) == 2)
        graphics.shading = major * 100 + minor;
    if (SDL_GL_ExtensionSupported("GL_NVX_gpu_memory_info")) {
        count(0x9047, &graphics.memory); // of the card itself, in kilobytes
        graphics.memory /= 1024;
    }
}

std::string Window::Place() const {
    int width = 0, height = 0;
    SDL_GetWindowSize(window.get(), &width, &height);
    // Full screen at the desktop's resolution has a further bit, which the mask drops. A maximized
    // window gives "0 1280 720 128".
    const auto state = SDL_GetWindowFlags(window.get()) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED);
    return fmt::format("{} {} {} {}", std::max(0, SDL_GetWindowDisplayIndex(window.get())), width, height, state);
}

void Window::PutBack(const std::string& place) {
    int display = 0, width = 0, height = 0;
    unsigned state = 0;
    if (std::sscanf(place.c_str(), "%d %d %d %u", &display, &width, &height, &state) != 4) return;
    if (!state) SDL_SetWindowSize(window.get(), width, height); // else it has its usual size to go back to
    // The display may be gone since: "1 1280 720 0" with only one left sets the size but not the
    // position. Moving comes before full screen, which then takes the right display.
    if (display < SDL_GetNumVideoDisplays())
        SDL_SetWindowPosition(window.get(), SDL_WINDOWPOS_CENTERED_DISPLAY(display), SDL_WINDOWPOS_CENTERED_DISPLAY(display));
    if (state & SDL_WINDOW_FULLSCREEN) SetFullScreen(window.get(), true);
    else if (state) SDL_MaximizeWindow(window.get());
}

void Window::ListResolutions() {
    const int display = SDL_GetWindowDisplayIndex(window.get());
    SDL_DisplayMode mode;
    // A failed count is negative and lists nothing. Entries look like "1920x1080 : 60", so one
    // size may come with several rates.
    for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
        if (SDL_GetDisplayMode(display, i, &mode) == 0)
            world.System<Screen>().resolutions.push_back(fmt::format("{}x{} : {}", mode.w, mode.h, mode.refresh_rate));
}

void Window::SetResolution(Vec2 pixels) {
    // Zero for format and rate lets SDL prefer the desktop's own.
    const SDL_DisplayMode wanted{0, int(pixels.x), int(pixels.y), 0, nullptr};
    SDL_DisplayMode closest;
    if (!SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(window.get()), &wanted, &closest)) return;
    SDL_SetWindowDisplayMode(window.get(), &closest);
    SDL_SetWindowFullscreen(window.get(), SDL_WINDOW_FULLSCREEN);
}

int Window::Watch(void* self, SDL_Event* event) {
    auto& window = *static_cast<Window*>(self);
    // Set before isUncovered, while Draw takes them in the opposite order: whoever sees that flag
    // from here also sees this one. Events may come from another thread, hence the atomics.
    if (event->type == SDL_RENDER_DEVICE_RESET) window.areTexturesLost = true;
    if (event->type == SDL_WINDOWEVENT || event->type == SDL_RENDER_DEVICE_RESET) window.isUncovered = true;
    return 0;
}

void Window::TellScreen() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(device.get(), &width, &height);
    auto& screen = world.System<Screen>();
    // The system may change it as well, as when Escape ends a browser's.
    if (wasFullScreen != IsFullScreen(window.get())) {
        // The window has left the state noted last time, so its new one is the opposite. This goes
        // before a wish of the Screen, which would otherwise switch it straight back.
        screen.SetFullScreen(!wasFullScreen);
        screen.onResize.Dispatch(); // buttons show it
    } else if (screen.IsFullScreen() != wasFullScreen) {
        SetFullScreen(window.get(), screen.IsFullScreen());
    }
    wasFullScreen = IsFullScreen(window.get());
    // Measured before any switch above, whose new size follows with the next call.
    screen.SetSize({static_cast<float>(width), static_cast<float>(height)});
}

bool Window::Draw() {
    // Returns before the flags are taken, so they still count once the window is visible again.
    if (SDL_GetWindowFlags(window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return false;
    const DrawList& list = world.System<Drawing>().Picture();
    // Taken even when the version has changed, or the next frame would draw the same picture
    // again. An event during drawing sets it anew for the next call.
    const bool mustShow = isUncovered.exchange(false);
    if (list.version == shown && !mustShow) return false;
    shown = list.version;
    if (areTexturesLost.exchange(false)) renderer->ForgetTextures();
    renderer->Draw(list);
    return true;
}

} // namespace pino
