#pragma once
#include "connection/backend/IBackend.h"
#include "core/links/Deeplink.h"
#include "wiring/Command.h"

namespace pino {

// What a link leads to. Links come from outside: they reach what stands here, and nothing else.
class DeeplinkCommand : public Command {
protected:
    // Reports a link that lacks it.
    bool Needs(const char* parameter);
    const Deeplink& Link() const { return Data<Deeplink>(); }

    Inject<IBackend> backend{this};
};

} // namespace pino
