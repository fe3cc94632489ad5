#pragma once
#include "profile/Settings.h"
#include "wiring/Command.h"

namespace pino {

// Each login brings the settings that the service keeps.
class ReadSettingsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Settings> settings{this};
    Inject<CookieService> cookies{this};
    Inject<EventDispatcher> dispatcher{this};
};

} // namespace pino
