#pragma once
#include "runtime/Component.h"

namespace pino {

// Turns its object steadily: the client is busy, or something is special.
class Spinner : public Component {
public:
    float secondsPerTurn = 1.2f;
    float after = 0; // seconds: what takes no longer shows nothing, for a flash would only startle
    void OnShown() override;

private:
    Routine Turn();
};

} // namespace pino
