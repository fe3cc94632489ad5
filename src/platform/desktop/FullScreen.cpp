/*
 * Switches an SDL window to full screen and back, and maximizes one that does not fit its display.
 */
#include <SDL.h>

#include "runtime/draw/Window.h"

namespace pino {

void SetFullScreen(SDL_Window* window, bool isFull) {
    SDL_SetWindowFullscreen(window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool IsFullScreen(SDL_Window* window) {
    // SDL_WINDOW_FULLSCREEN_DESKTOP contains this bit, so the mode set above counts too.
    return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
}

void FitIntoDesktop(SDL_Window* window) {
    constexpr int titleBar = 40; // about; nobody tells before the first event
    SDL_Rect room;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    // The index is negative on failure; display 0 is asked then.
    if (SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &room) != 0) return;
    if (width > room.w || height + titleBar > room.h) SDL_MaximizeWindow(window);
}

} // namespace pino
