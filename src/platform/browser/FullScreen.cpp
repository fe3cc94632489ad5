#include "platform/browser/Bridge.h"
#include "runtime/draw/Window.h"

namespace pino {

void SetFullScreen(SDL_Window*, bool isFull) { page_fill_screen(isFull); }
bool IsFullScreen(SDL_Window*) { return page_fills_screen(); }
void FitIntoDesktop(SDL_Window*) {} // the page fills its own window

} // namespace pino
