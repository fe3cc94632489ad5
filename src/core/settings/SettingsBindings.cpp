#include "connection/login/LoginEvent.h"
#include "core/context/AppContext.h"
#include "core/settings/SettingsCommands.h"

namespace pino {

void AppContext::MapSettings() {
    Bind<Settings>().ToSingleton().CrossContext();
    RegisterCrossContextEvents<SettingsEvent>();
    commandBinder.Also(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSettingsCommand>();
}

} // namespace pino
