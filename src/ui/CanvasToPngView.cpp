#include "ui/CanvasToPngView.h"

#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprite.h"

namespace pino {

void CanvasToPngView::InitCanvasToPNG() { StartRoutine(Capture()); }

Routine CanvasToPngView::Capture() {
    co_await EndOfFrame(); // everything has its place by then
    const Pixels picture = GetWorld().System<Drawing>().Capture(Object().Require<Canvas>());
    Object().Destroy();
    onTextureCreated.Dispatch(picture);
}

} // namespace pino
