#pragma once
#include "wiring/Command.h"

namespace pino {

class INotificationService;
class World;

// At each start: invites players who stay away for some days, at most seven times.
class CheckGenericNotificationsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<INotificationService> notifications{this};
    Inject<World> world{this};
};

} // namespace pino
