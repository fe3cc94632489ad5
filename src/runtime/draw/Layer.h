#pragma once

namespace pino {

// Groups of pictures from the back to the front. Input asks them from the front to the back.
enum class Layer { BACKGROUND, TABLE, SCREEN, POPUP, APP_POPUP, TOOLTIP, OVERLAY, FADER };

} // namespace pino
