#pragma once
#include "wiring/Command.h"

namespace pino {

class World;

// Shows the player what the backend refused, for all requests.
class BackendErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    int Code() const;
    void OnDismiss();

    Inject<World> world{this};
};

} // namespace pino
