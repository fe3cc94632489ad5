#pragma once
#include "wiring/Command.h"

namespace pino {

class KavrinUser;

// For ServerCommandTypes::RELOAD_MY_USER: chips, played rounds and premium time as the game server has them now.
class UserReloadedCommand : public Command {
public:
    void Execute() override;

private:
    Inject<KavrinUser> user{this};
};

} // namespace pino
