/*
 * Captures the screen once, when first shown, and puts the picture into the atlas for its Image.
 */
#include "ui/ScreenCaptureView.h"

#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"

namespace pino {

Routine ScreenCaptureView::Capture() {
    // Before the end of the frame the picture would not be complete.
    co_await EndOfFrame();
    World& world = GetWorld();
    Object().Require<Image>().SetSprite(world.System<Sprites>().Atlas().Add(world.System<Drawing>().Capture()));
}

} // namespace pino
