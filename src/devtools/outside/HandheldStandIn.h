#pragma once
#include <optional>

#include "core/screens/OrientationChanger.h"

namespace pino {

class World;

// A phone in the hand of a developer, whose window is its screen. The console's command "hold" turns it.
class HandheldStandIn : public IHandheld, public Injectable {
public:
    void Hold(DeviceOrientation way, bool isLocked);

    DeviceOrientation Held() const override;
    bool MayTurn() const override { return !isLocked; }
    void TurnScreen(DeviceOrientation upright) override;

private:
    Inject<World> world{this};
    std::optional<DeviceOrientation> held; // as the window is, until somebody turns it
    bool isLocked = false;
};

} // namespace pino
