#pragma once
#include "runtime/Component.h"

namespace pino {

// Turns its object steadily: the client is busy.
class Spinner : public Component {
public:
    void OnShown() override;

private:
    Routine Turn();
};

} // namespace pino
