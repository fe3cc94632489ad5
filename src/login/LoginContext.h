#pragma once
#include "wiring/BaseContext.h"

namespace pino {

// All ways to log in, and what leads from a login to the lobby. Lives as long as the application: after a
// logout or a lost connection everything starts here again.
class LoginContext : public BaseContext {
public:
    LoginContext() : BaseContext(ContextType::LOGIN) {}

protected:
    void mapBindings() override;
};

class LoginRoot : public BaseRoot {
    void OnInstantiate() override;
};

} // namespace pino
