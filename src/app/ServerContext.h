#pragma once
#include "wiring/BaseContext.h"

namespace pino {

// The connection to game server and backend, and what happens when it is bad. Lives as long as the
// application.
class ServerContext : public BaseContext {
public:
    ServerContext() : BaseContext(ContextType::SERVER) {}

protected:
    void mapBindings() override;
};

class ServerRoot : public BaseRoot {
    void OnInstantiate() override { StartContext<ServerContext>(*this); }
};

} // namespace pino
