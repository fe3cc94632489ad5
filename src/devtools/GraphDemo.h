#pragma once
#include "runtime/Component.h"

namespace pino::devtools {

// Fills the graphs of the template test/gallery_graphs.
class GraphDemo : public Component {
public:
    void OnInstantiate() override;
};

} // namespace pino::devtools
