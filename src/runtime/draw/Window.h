#pragma once
#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "runtime/draw/Renderer.h"

struct SDL_Window;
union SDL_Event;

namespace pino {

class World;

// The program's window. The main loop hands SDL's events to SdlInput, then runs
//     window.TellScreen(); world.RunFrame(); window.Draw();
class Window : public Tracked {
public:
    // Hidden until SDL_ShowWindow. Throws when there is no display. Without a size it suits that.
    Window(World& aWorld, const std::string& title, std::optional<Vec2> wanted);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    SDL_Window* Handle() const { return window.get(); }
    // Gives the scene the size that the window has now.
    void TellScreen();
    // Shows the scene and waits for the screen; false when it looks as before: then there was nothing to wait for.
    bool Draw();
    void DrawAnew() { areTexturesLost = isUncovered = true; }
    // On which display, and how large: for the next start, which puts it back before it is shown.
    std::string Place() const;
    void PutBack(const std::string& place);

private:
    void SetIcon();
    void AskCard();
    void ListResolutions();
    void SetResolution(Vec2 pixels);
    static int Watch(void* self, SDL_Event* event);

    World& world;
    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> window;
    std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> device;
    std::unique_ptr<Renderer> renderer;
    bool wasFullScreen = false;
    std::uint64_t shown = 0; // the version of the draw list
    std::atomic<bool> isUncovered = true, areTexturesLost = false;
};

// At the display's own resolution; each platform in its way.
void SetFullScreen(SDL_Window* window, bool isFull);
bool IsFullScreen(SDL_Window* window); // or about to be
// On a small display the lower edge would lie behind the system's bar, and with it the way to all pages.
void FitIntoDesktop(SDL_Window* window);

} // namespace pino
