#pragma once
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class World;

// GameEvent::HELP_SPECIAL_RULE, int: what the rule means.
class SpecialRulePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// On a button: asks for that.
class SpecialRuleButton : public BaseView {
public:
    int rule = 0;
    void OnInstantiate() override;
};

} // namespace pino
