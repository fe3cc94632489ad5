#pragma once
#include "runtime/Component.h"

namespace pino {

// Turns its object steadily: the client is busy, or something is special.
class Spinner : public Component {
public:
    float secondsPerTurn = 1.2f;
    void OnShown() override;

private:
    Routine Turn();
};

} // namespace pino
