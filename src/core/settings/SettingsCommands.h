#pragma once
#include "core/settings/Settings.h"
#include "core/sound/SoundService.h"
#include "wiring/Command.h"

namespace pino {

// Each login brings the settings that the service keeps.
class ReadSettingsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Settings> settings{this};
    Inject<SoundService> sounds{this};
    Inject<CookieService> cookies{this};
    Inject<EventDispatcher> dispatcher{this};
};

} // namespace pino
