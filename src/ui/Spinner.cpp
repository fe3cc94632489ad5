/*
 * Turns the object by the clock and, if after is set, fades it in late.
 */
#include "ui/Spinner.h"

#include "runtime/World.h"
#include "runtime/draw/Graphic.h"
#include "runtime/motion/Tweens.h"

namespace pino {

void Spinner::OnShown() {
    StartRoutine(Turn());
    if (after <= 0) return;
    Tweens(Object()).Cancel();
    Object().Require<Graphic>().SetAlpha(0);
    Tweens(Object()).Fade(1, 0.3).With(Ease::IN_QUAD).After(after); // what is there soon after hardly shows it
}

Routine Spinner::Turn() {
    // Taken from the frame time and not added up, so slow frames do not slow it: 0.3 of 1.2
    // seconds gives -90 degrees.
    for (const Clock& clock = GetWorld().GetClock();; co_await NextFrame())
        Object().SetRotation({0, 0, float(-360 * std::fmod(clock.FrameTime() / double(secondsPerTurn), 1))});
}

} // namespace pino
