#include "app/AppContext.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "settings/SettingsCommands.h"
#include "settings/SettingsPopup.h"
#include "settings/SettingsUpload.h"

namespace pino {

void AppContext::MapSettings() {
    Bind<Settings>().ToSingleton().CrossContext();
    RegisterCrossContextEvents<SettingsEvent>();
    for (const SettingsEvent event :
         {SettingsEvent::DECK_CHANGED, SettingsEvent::SOUND_CHANGED, SettingsEvent::USE_HOST_SKIN_CHANGED,
          SettingsEvent::ACCEPT_TERMS_CHANGED, SettingsEvent::MINISLOTS_BET_CHANGED, SettingsEvent::CHATSTATUS_CHANGED,
          SettingsEvent::TUTORIAL_SEEN_CHANGED, SettingsEvent::QUICK_PLAY_CHANGED, SettingsEvent::UPDATE})
        commandBinder.Bind(event).To<SettingsUpdateCommand>();
    commandBinder.Bind(SettingsEvent::CHANGE_SOUND).To<ChangeSoundCommand>();
    commandBinder.Bind(SettingsEvent::CHANGE_SORT).To<ChangeSortingCommand>();
    commandBinder.Bind(SettingsEvent::CHANGE_ACCEPT_TERMS).To<ChangeAcceptTermsCommand>();
    commandBinder.Bind(AppEvent::LANGUAGE_SELECTED).To<ChangeLanguageCommand>();
    mediationBinder.Bind<SettingsPopupView>().To<SettingsPopupMediator>();
    popupBinder.Bind(LobbyButtonEvent::SETTINGS).To(TemplateId::POPUP_SETTINGS);
    commandBinder.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSettingsCommand>();
}

} // namespace pino
