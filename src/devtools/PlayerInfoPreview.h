#pragma once
#include "runtime/Component.h"

namespace pino::devtools {

// Fills the popup beside it.
class PlayerInfoPreview : public Component {
public:
    void OnInstantiate() override;
};

} // namespace pino::devtools
