#pragma once
#include "runtime/World.h"

namespace pino {

// Since when a popup is on the screen. Who taps twice on what opens it, or closes the one before it, meets it with the
// second tap, which is not meant for it.
class TimeShown : public Component {
public:
    void OnShown() override { since = GetWorld().GetClock().RealTime(); }

    static bool IsNew(const SceneObject& popup) {
        const auto* time = popup.Get<TimeShown>();
        return time && popup.GetWorld().GetClock().RealTime() - time->since < 0.3;
    }

private:
    double since = 0;
};

} // namespace pino
