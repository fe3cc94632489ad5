#pragma once
#include "core/assets/ContentService.h"
#include "profile/Settings.h"
#include "wiring/Command.h"

namespace pino {

// At the start: settings and pictures are there before somebody needs them.
class PrepareServicesCommand : public Command {
public:
    void Execute() override { content->LoadCatalogues(); }

private:
    Inject<ContentService> content{this};
};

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
