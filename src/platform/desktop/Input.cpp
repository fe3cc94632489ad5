/*
 * Creates the SDL input for a window; the caller owns it.
 */
#include "runtime/input/SdlInput.h"

namespace pino {

std::unique_ptr<SdlInput> OpenInput(Input& input, SDL_Window* window) {
    return std::make_unique<SdlInput>(input, window);
}

} // namespace pino
