#pragma once
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "wiring/Command.h"

namespace pino {

// For popups that end a sequence, or look different on phones and desktops; else the popup binder is enough.
template <TemplateId mobile, TemplateId desktop = mobile>
class OpenPopupCommand : public Command {
public:
    void Execute() override { Library::Instantiate(config->ForFlow(mobile, desktop), *world); }

private:
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

} // namespace pino
