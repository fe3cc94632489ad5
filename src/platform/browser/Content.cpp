/*
 * Gives the content service its fixed platform name for browsers.
 */
#include "core/assets/ContentService.h"

namespace pino {

std::string_view ContentPlatform() {
    return "WebGL";
}

} // namespace pino
