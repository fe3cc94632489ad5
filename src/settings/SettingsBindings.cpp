/*
 * Connects the settings' events to commands, their views to mediators and type names to view
 * classes. A change goes round by events: a mediator dispatches a CHANGE_ event, its command calls
 * a setter of Settings, and the events that report changes lead to SettingsUpdateCommand, which
 * sends them. MapSettings takes in MapSettingsViews, and that takes in MapLanguageSelector, so a
 * context calls just the widest one that it needs.
 */
#include "settings/SettingsBindings.h"

#include "core/popups/OpenPopupCommand.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "settings/Language.h"
#include "settings/QuickPlaySettings.h"
#include "settings/SettingsCommands.h"
#include "settings/SettingsPopup.h"
#include "settings/SettingsUpload.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapSettings(BaseContext& context) {
    auto& commands = context.commandBinder;
    // The upload returns at once when nothing is modified, so these events may come often or
    // together without a request for each. A setting whose own event is not in this list is sent
    // with the next UPDATE, loss of focus or logout.
    for (const SettingsEvent event :
         {SettingsEvent::DECK_CHANGED, SettingsEvent::SOUND_CHANGED, SettingsEvent::USE_HOST_SKIN_CHANGED,
          SettingsEvent::ACCEPT_TERMS_CHANGED, SettingsEvent::MINISLOTS_BET_CHANGED, SettingsEvent::CHATSTATUS_CHANGED,
          SettingsEvent::TUTORIAL_SEEN_CHANGED, SettingsEvent::QUICK_PLAY_CHANGED, SettingsEvent::UPDATE})
        commands.Bind(event).To<SettingsUpdateCommand>();
    commands.Bind(AppEvent::LOST_FOCUS).To<SettingsUpdateCommand>(); // phones end what is out of sight without a word
    commands.Bind(ProfileEvent::LOGOUT).To<SettingsUpdateCommand>(); // their page closes too late for that
    // The type must be the one that the setter takes and also the one that the event carries,
    // because the command reads it with Data<T>. For sound that is SoundSetting at all three
    // places: the view's signal, the event and SetSound.
    commands.Bind(SettingsEvent::CHANGE_CHAT).To<ChangeSettingCommand<ChatSetting, &Settings::SetChat>>();
    commands.Bind(SettingsEvent::CHANGE_SOUND).To<ChangeSettingCommand<SoundSetting, &Settings::SetSound>>();
    commands.Bind(SettingsEvent::CHANGE_QUALITY).To<ChangeSettingCommand<QualitySetting, &Settings::SetQuality>>();
    // Has a command of its own because the event carries a bool, while the setter takes a
    // CardSortMode.
    commands.Bind(SettingsEvent::CHANGE_SORT).To<ChangeSortingCommand>();
    commands.Bind(SettingsEvent::CHANGE_ACCEPT_TERMS).To<ChangeSettingCommand<bool, &Settings::SetTermsConfirmed>>();
    commands.Bind(SettingsEvent::CHANGE_USE_HOST_SKIN).To<ChangeSettingCommand<bool, &Settings::SetUsesHostSkin>>();
    commands.Bind(SettingsEvent::CHANGE_QUICK_PLAY_PLAYERS).To<ChangeSettingCommand<int, &Settings::SetQuickPlayPlayers>>();
    commands.Bind(SettingsEvent::CHANGE_QUICK_PLAY_MAX_BET).To<ChangeSettingCommand<int, &Settings::SetQuickPlayMaxBet>>();
    commands.Bind(SettingsEvent::CHANGE_QUICK_PLAY_CUSTOM_RULES)
        .To<ChangeSettingCommand<bool, &Settings::SetQuickPlayAllowsCustomRules>>();
    commands.Bind(AppEvent::LANGUAGE_SELECTED).To<ChangeLanguageCommand>();
    context.mediationBinder.Bind<LanguagePopupView>().To<LanguagePopupMediator>();
    MapSettingsViews(context);
    commands.Bind(LobbyButtonEvent::SETTINGS)
        .To<OpenPopupCommand<TemplateId::POPUP_SETTINGS, TemplateId::POPUP_SETTINGS_DESKTOP>>();
    commands.Bind(AppEvent::LANGUAGE_SELECTION)
        .To<OpenPopupCommand<TemplateId::POPUP_LANGUAGE_SELECTION, TemplateId::POPUP_LANGUAGE_SELECTION_DESKTOP>>();
    commands.Bind(SettingsEvent::QUICK_PLAY_INFO).To<CreateQuickPlayInfoPopupCommand>();
    // The event has to carry a WelcomeAnswer, from which the command takes the player's uid and
    // the settings. It may dispatch UPDATE and CHANGE_ACCEPT_TERMS itself, which are bound above.
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadSettingsCommand>();
}

void MapLanguageSelector(BaseContext& context) {
    context.mediationBinder.Bind<LanguageSelectorView>().To<LanguageSelectorMediator>();
}

void MapSettingsViews(BaseContext& context) {
    auto& mediators = context.mediationBinder;
    MapLanguageSelector(context);
    mediators.Bind<ChatSettingView>().To<ChatSettingMediator>();
    mediators.Bind<QualitySelectorView>().To<QualitySelectorMediator>();
    mediators.Bind<QuickPlaySettingsView>().To<QuickPlaySettingsMediator>();
    mediators.Bind<SettingsContainerView>().To<SettingsContainerMediator>();
    mediators.Bind<SettingsPopupView>().To<SettingsPopupMediator>();
    mediators.Bind<SoundSelectorView>().To<SoundSelectorMediator>();
}

// The strings do not follow the class names by themselves: after renaming a class the old string
// still compiles, and a wrong one is noticed only at run time. A view that shall react to events
// needs a mediator binding as well.
void RegisterSettingsTypes(ComponentTypes& types) {
    types.Register<ChatSettingView>("ChatSettingView");
    types.Register<FlagIconView>("FlagIconView");
    types.Register<LanguagePopupView>("LanguagePopupView");
    types.Register<LanguageSelectorView>("LanguageSelectorView");
    types.Register<QualitySelectorView>("QualitySelectorView");
    types.Register<QuickPlaySettingsView>("QuickPlaySettingsView");
    types.Register<SettingsContainerView>("SettingsContainerView");
    types.Register<SettingsPopupView>("SettingsPopupView");
    types.Register<SoundSelectorView>("SoundSelectorView");
}

} // namespace pino
