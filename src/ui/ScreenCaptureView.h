#pragma once
#include "runtime/Component.h"

namespace pino {

// Shows in its Image what was on the screen when it was made.
class ScreenCaptureView : public Component {
public:
    void OnFirstShown() override { StartRoutine(Capture()); }

private:
    Routine Capture();
};

} // namespace pino
