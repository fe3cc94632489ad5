/*
 * Connects events with commands for the app's start, its scenes and the ways between screens.
 * Nothing runs while these functions bind, apart from SceneLoader, which is fetched at once to be
 * given its scenes. Later an event raised on the context's dispatcher starts the command bound to
 * it. AppContext calls MapStart, MapScenes and MapNavigation among its features, and what is bound
 * as cross-context can be used by the other scenes' contexts too.
 */
#include "app/AppBindings.h"

#include "app/scenes/RoomRouter.h"
#include "app/scenes/SceneContexts.h"
#include "app/screens/BackCommands.h"
#include "app/screens/ScreenCommands.h"
#include "app/start/ExceptionService.h"
#include "app/start/LanguageMemory.h"
#include "app/start/StartCommands.h"
#include "app/start/VersionCheckCommand.h"
#include "core/backgrounds/BackgroundView.h"
#include "core/config/AppVersions.h"
#include "core/popups/PopupAction.h"
#include "core/scenes/SceneCommands.h"
#include "core/screens/OtherPlaces.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "login/TipOfTheDay.h"
#include "marketing/measuring/PerformanceTracker.h"
#include "marketing/measuring/TrackingCommands.h"
#include "marketing/messages/MessagingCommands.h"
#include "marketing/messages/Reminders.h"
#include "profile/decks/DeckCommands.h"
#include "protocol/GameMessages.h"
#include "tutorial/TutorialBindings.h"
#include "wiring/TellCommand.h"

namespace pino {

// Each step waits for the one before, and none keeps the player from the login. The login scene goes on at VERSION_CHECKED.
void MapStart(BaseContext& context) {
    context.BindCrossContextSingleton<AppVersions>();
    context.Bind<ExceptionService>().ToSingleton();
    context.Bind<LanguageMemory>().ToSingleton();
    context.Bind<Reminders>().ToSingleton();
    context.mediationBinder.Bind<TipOfTheDayView>().To<TipOfTheDayMediator>();
    // The order of these lines is the order of the steps, so a new one goes after what it needs:
    // the scenes are loaded before the wait for their contexts, for instance. GO_ON lets the chain
    // continue when a step fails, so a step cannot rely on the success of an earlier one.
    context.commandBinder.Bind(ContextEvent::START)
        .To<InitCameraCommand>()
        .To<AddTipOfTheDayCommand>()
        .To<GetCookiesCommand>()
        .To<InitLocalizationCommand>() // what is read while the next one waits changes no more
        .To<ShowFirstDeckCommand>()
        .To<InitAnalyticsCommand>()
        .To<PrepareServicesCommand>()
        .To<InitApplicationCommand>()
        .To<LoadScenesCommand>()
        .To<WaitForContextCreationCommand>()
        .To<InitExceptionTrackingCommand>()
        .To<CheckGenericNotificationsCommand>()
        .To<CreatePerformanceTrackerCommand>()
        .To<InitCustomerMessagingCommand>()
        .InSequence(OnFailure::GO_ON);
    // Once takes the binding away after its first use; a later VERSION_CHECKED does not tell the
    // player again.
    context.commandBinder.Bind(ServerEvent::VERSION_CHECKED).To<TellAccountTroubleCommand>().Once();
}

// Also bound to START, but that of the context passed in. AppContext does not list this function,
// so the check is no link in the chain of MapStart.
void MapVersionCheck(BaseContext& context) {
    context.commandBinder.Bind(ContextEvent::START).To<VersionCheckCommand>();
}

void MapScenes(BaseContext& context) {
    context.Bind<SceneLoader>().ToSingleton().CrossContext();
    context.Bind<RoomModel>().ToSingleton().CrossContext();
    // Not cross-context, unlike the two above: the router belongs to this context alone.
    context.Bind<RoomRouter>().ToSingleton();
    context.commandBinder.Bind(AppEvent::LOAD_SCENE).To<LoadSceneCommand>();
    context.commandBinder.Bind(AppEvent::UNLOAD_SCENE).To<UnloadSceneCommand>();
    context.commandBinder.Bind(SocketEvent::ROOM_JOIN).To<RoomJoinedCommand>();

    // Fetched from the context, so it must stay below the binding of SceneLoader. Being a
    // singleton, it is the same loader that others get later, with the scenes already known.
    const auto scenes = context.GetInstance<SceneLoader>();
    scenes->Add<GameRoot>(Scenes::GAME_SCENE);
    scenes->Add<LobbyRoot>(Scenes::LOBBY_SCENE);
    scenes->Add<LoginRoot>(Scenes::LOGIN_SCENE);
    scenes->Add<ServerRoot>(Scenes::SERVER_SCENE);
    scenes->Add<TutorialRoot>(Scenes::TUTORIAL_SCENE);
    scenes->Add<TournamentRoot>(Scenes::TOURNAMENT_SCENE);
}

void MapNavigation(BaseContext& context) {
    context.Bind<ScreenModel>().ToSingleton().CrossContext();
    context.Bind<TransitionService>().ToSingleton().CrossContext();
    context.mediationBinder.Bind<BackgroundView>().To<BackgroundMediator>();

    auto& commands = context.commandBinder;
    commands.Bind(ScreenEvent::SCREEN_REQUEST).To<ChangeScreenCommand>();
    // One binding for each entry of otherPlaces, so a place added to that list needs no change
    // here.
    for (const EnumValue place : otherPlaces) commands.Bind(place).To<LeaveDialogsCommand>();
    // The button of the device and the logo share one command, so both take the same way back.
    commands.Bind(AppEvent::BACK_BUTTON).To<BackButtonCommand>();
    commands.Bind(AppEvent::LOGO_BUTTON).To<BackButtonCommand>();
    commands.Bind(AppEvent::RESTART).To<RestartAppAutoLoginCommand>();
    // The answer may take long, and the player does something else by then.
    for (const EnumValue change : {EnumValue(LevelEvent::AVATAR_PUBLISHED), EnumValue(ProfileEvent::AVATAR_CHANGED_SUCCESS),
                                   EnumValue(ProfileEvent::NAME_CHANGED_SUCCESS)})
        commands.Bind(change).To<RestartInPauseCommand>();
    // The enumerators come from different enums, and EnumValue gives the braced list the one type
    // it needs. Client::OnReturn raises NEW_DAY when the local date differs from that of the last
    // visit.
    for (const EnumValue seen : {EnumValue(ProfileEvent::CHANGES_READ), EnumValue(AppEvent::NEW_DAY)})
        commands.Bind(seen).To<RestartIfFreeCommand>();
    commands.Bind(AppEvent::SWITCH_GAME).To<LogoutCommand>();
    commands.Bind(ProfileEvent::LOGOUT).To<LogoutCommand>();
    commands.Bind(ServerEvent::CONNECTION_ERROR).To<ConnectionErrorPopupCommand>();
    commands.Bind(LoginEvent::LOGIN_ERROR).To<ConnectionErrorPopupCommand>();

    using enum PopupAction;
    // These choices in a popup are passed on as AppEvent::RESTART, so they end in the command
    // bound to it above. A change to the restart is needed only there.
    for (const auto action : {RESTART, RESTART_AND_RELOAD, FORCE_RESTART_WITH_CENTRAL})
        commands.Bind(action).To<TellCommand<AppEvent::RESTART>>();
    for (const auto action : {FORCE_EXIT, FORCE_EXIT_BUNDLE}) commands.Bind(action).To<QuitCommand>();
}

} // namespace pino
