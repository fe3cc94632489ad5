/*
 * Maps the settings: one Settings for several contexts, SettingsEvent sent across them, and the
 * commands that answer. Each listed event runs SettingsUpdateCommand; a login's welcome data runs
 * ReadSettingsCommand.
 */
#include "connection/login/LoginEvent.h"
#include "core/context/AppContext.h"
#include "core/settings/SettingsCommands.h"
#include "core/settings/SettingsUpload.h"

namespace pino {

void AppContext::MapSettings() {
    Bind<Settings>().ToSingleton().CrossContext();
    RegisterCrossContextEvents<SettingsEvent>();
    // A setting whose event is left out of this list starts no update here.
    for (const SettingsEvent event :
         {SettingsEvent::DECK_CHANGED, SettingsEvent::SOUND_CHANGED, SettingsEvent::USE_HOST_SKIN_CHANGED,
          SettingsEvent::ACCEPT_TERMS_CHANGED, SettingsEvent::MINISLOTS_BET_CHANGED, SettingsEvent::CHATSTATUS_CHANGED,
          SettingsEvent::TUTORIAL_SEEN_CHANGED, SettingsEvent::QUICK_PLAY_CHANGED, SettingsEvent::UPDATE})
        commandBinder.Bind(event).To<SettingsUpdateCommand>();
    commandBinder.Also(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSettingsCommand>();
}

} // namespace pino
