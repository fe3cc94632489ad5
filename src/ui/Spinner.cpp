#include "ui/Spinner.h"

#include "runtime/World.h"

namespace pino {

void Spinner::OnShown() { StartRoutine(Turn()); }

Routine Spinner::Turn() {
    for (const Clock& clock = GetWorld().GetClock();; co_await NextFrame())
        Object().SetRotation({0, 0, float(-360 * std::fmod(clock.FrameTime() / double(secondsPerTurn), 1))});
}

} // namespace pino
