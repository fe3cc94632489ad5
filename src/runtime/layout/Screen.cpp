/*
 * Keeps the screen's measures and, when one really changes, marks the world changed and raises the
 * signals, canvases first and the general resize last.
 */
#include "runtime/layout/Screen.h"

namespace pino {

void Screen::SetSize(Vec2 pixels) {
    if (size == pixels || pixels.x <= 0 || pixels.y <= 0) return; // a minimised window has no size
    size = pixels;
    Tell();
}

void Screen::SetSafeInsets(const Border& pixels) {
    if (safeInsets == pixels) return;
    safeInsets = pixels;
    Tell();
    onSafeInsetsChanged.Dispatch();
}

void Screen::SetBanner(float pixelsAtTop) {
    if (banner == pixelsAtTop) return;
    banner = pixelsAtTop;
    Tell();
}

void Screen::SetMobile(bool mobile) {
    if (isMobile == mobile) return;
    isMobile = mobile;
    Tell();
}

void Screen::Tell() {
    world.MarkChanged();
    onScale.Dispatch();
    // The exchange stores the new orientation and yields the former: 1280 x 720 to 720 x 1280
    // dispatches once.
    if (std::exchange(wasPortrait, IsPortrait()) != IsPortrait()) onOrientationChanged.Dispatch();
    onResize.Dispatch();
}

} // namespace pino
