#pragma once
#include "wiring/Command.h"

namespace pino {

class TransitionService;
class World;

// Shows the player what the backend refused, for all requests.
class BackendErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    int Code() const;
    void OnConfirm();
    void OnDismiss();

    Inject<TransitionService> transition{this};
    Inject<World> world{this};
};

} // namespace pino
