#pragma once
#include "core/popups/PopupAction.h"
#include "wiring/Command.h"

namespace pino {

// Carries out what a message popup was for. Follows its link where links can be followed, else its action: the links
// of actions lead to the same.
class PopupActionCommand : public Command {
public:
    void Execute() override;

private:
    void Run(PopupAction action);

    Inject<class IDeeplinkService> deeplinks{this};
    Inject<class CookieService> cookies{this};
    Inject<class KavrinUser> user{this};
    Inject<struct ClientSetup> setup{this};
};

} // namespace pino
