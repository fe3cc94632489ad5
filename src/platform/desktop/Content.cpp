/*
 * Names the desktop system the program is compiled for, chosen by the preprocessor.
 */
#include "core/assets/ContentService.h"

namespace pino {

std::string_view ContentPlatform() {
#if defined(_WIN32)
    return "StandaloneWindows64";
#elif defined(__APPLE__)
    return "StandaloneOSX";
#else
    return "StandaloneLinux64";
#endif
}

} // namespace pino
