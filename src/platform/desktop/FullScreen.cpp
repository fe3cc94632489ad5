#include <SDL.h>

#include "runtime/draw/Window.h"

namespace pino {

void SetFullScreen(SDL_Window* window, bool isFull) {
    SDL_SetWindowFullscreen(window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool IsFullScreen(SDL_Window* window) {
    return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
}

} // namespace pino
