#pragma once
#include "wiring/Command.h"

namespace pino {

class AppConfig;

// Where developers may go instead of the live server.
class DebugConfigCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
};

} // namespace pino
