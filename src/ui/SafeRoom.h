#pragma once
#include "runtime/Component.h"

namespace pino {

// Fills its parent, but for what a notch, rounded corners or system bars may cover.
class SafeRoom : public Component {
public:
    void OnInstantiate() override;
    void OnShown() override { Fit(); }

private:
    void Fit();
};

} // namespace pino
