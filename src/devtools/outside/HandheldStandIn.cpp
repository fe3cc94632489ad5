/*
 * Keeps the orientation and the lock that Hold was given, and turns the screen by swapping the
 * window's width and height.
 */
#include "devtools/outside/HandheldStandIn.h"

#include "runtime/layout/Screen.h"

namespace pino {

void HandheldStandIn::Hold(DeviceOrientation way, bool isNowLocked) {
    held = way;
    isLocked = isNowLocked;
}

DeviceOrientation HandheldStandIn::Held() const {
    const bool isPortrait = world->System<Screen>().IsPortrait();
    return held.value_or(isPortrait ? DeviceOrientation::PORTRAIT : DeviceOrientation::LANDSCAPE_LEFT);
}

void HandheldStandIn::TurnScreen(DeviceOrientation upright) {
    auto& screen = world->System<Screen>();
    // Each value up to PORTRAIT_UPSIDE_DOWN counts as portrait, so the enum's order matters here.
    const bool toPortrait = upright <= DeviceOrientation::PORTRAIT_UPSIDE_DOWN;
    if (screen.IsPortrait() != toPortrait) screen.SetSize({screen.Size().y, screen.Size().x});
}

} // namespace pino
