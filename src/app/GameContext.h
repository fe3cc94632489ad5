#pragma once
#include "wiring/BaseContext.h"

namespace pino {

// The card table. Lives as long as the application: a table is played in it, not loaded.
class GameContext : public BaseContext {
public:
    GameContext() : BaseContext(ContextType::GAME) {}

protected:
    void mapBindings() override;
};

class GameRoot : public BaseRoot {
    void OnInstantiate() override;
};

} // namespace pino
