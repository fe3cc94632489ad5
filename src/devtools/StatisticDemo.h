#pragma once
#include "runtime/Component.h"

namespace pino::devtools {

// Fills the statistics beside it, of a player or of a table.
class StatisticDemo : public Component {
public:
    int rounds = 100;
    int tab = 0;
    void OnInstantiate() override;
};

} // namespace pino::devtools
