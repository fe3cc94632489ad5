/*
 * Sets up the context of the whole app: what can be injected, which events cross into other
 * contexts, and what runs at the start. mapBindings first binds the setup and the two transports,
 * then the core services and events, then one feature area after another. It ends with MapStart,
 * which ties a fixed chain of commands to ContextEvent::START.
 */
#include "core/context/AppContext.h"

#include "connection/PlayerEvent.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/CoreServices.h"
#include "core/context/AppEvent.h"
#include "core/context/ClientSetup.h"
#include "core/screens/ScreenEvent.h"
#include "core/settings/SettingsCommands.h"
#include "core/start/AppVersions.h"
#include "core/start/ExceptionService.h"
#include "core/start/LanguageMemory.h"
#include "core/start/StartCommands.h"
#include "core/start/TipOfTheDay.h"
#include "game/cards/CardEvents.h"
#include "game/table/TableEvents.h"
#include "lobby/LobbyButtonEvent.h"
#include "net/GameTransport.h"
#include "net/Http.h"
#include "profile/ProfileEvent.h"
#include "profile/decks/DeckCommands.h"
#include "shop/ShopEvent.h"
#include "social/chat/ChatEvent.h"
#include "tournaments/CompetitionEvent.h"
#include "tournaments/TournamentEvent.h"

namespace pino {

AppContext::AppContext(ClientSetup& aSetup, IHttpClient& aWeb, IGameTransport& aGame)
    : BaseContext(ContextType::APP), setup(aSetup), web(aWeb), game(aGame) {}

AppContext::~AppContext() = default;

void AppContext::mapBindings() {
    // These three objects exist already and are bound as values, not created here. CrossContext
    // lets the other contexts inject the very same ones.
    Bind<ClientSetup>().ToValue(setup).CrossContext();
    Bind<IHttpClient>().ToValue(web).CrossContext();
    Bind<IGameTransport>().ToValue(game).CrossContext();
    BindCoreServices(*this);

    // Heard by all contexts.
    RegisterCrossContextEvents<AppEvent>();
    // Registration goes by enum type, so a new kind of event that other contexts shall hear needs
    // its own line here.
    RegisterCrossContextEvents<CardEvent>();
    RegisterCrossContextEvents<ChatEvent>();
    RegisterCrossContextEvents<CompetitionEvent>();
    RegisterCrossContextEvents<GameEvent>();
    RegisterCrossContextEvents<HintEvent>();
    RegisterCrossContextEvents<LobbyButtonEvent>();
    RegisterCrossContextEvents<PlayerEvent>();
    RegisterCrossContextEvents<ProfileEvent>();
    RegisterCrossContextEvents<ScreenEvent>();
    RegisterCrossContextEvents<ShopEvent>();
    RegisterCrossContextEvents<TournamentEvent>();

    MapUser();
    MapScenes();
    MapNavigation();
    MapSettings();
    MapLevels();
    MapItems();
    MapPlayers();
    MapPopups();
    MapLegal();
    MapHelp();
    MapStart();
}

// From here to the login; each step waits for the one before. The login scene goes on at VERSION_CHECKED.
void AppContext::MapStart() {
    // One object for all contexts: once Read has filled it, whoever injects it sees the same
    // required version and maintenance flag. The two singletons after it are bound without
    // crossing contexts.
    BindCrossContextSingleton<AppVersions>();
    Bind<ExceptionService>().ToSingleton();
    Bind<LanguageMemory>().ToSingleton();
    // Bound before START runs the commands, so that a view appearing during them finds its
    // mediator.
    mediationBinder.Bind<TipOfTheDayView>().To<TipOfTheDayMediator>();
    // The order of the To calls is the order of running, and InSequence applies to the whole
    // chain: LoadScenesCommand is finished before WaitForContextCreationCommand begins. Put a new
    // step after those whose results it needs.
    commandBinder.Bind(ContextEvent::START)
        .To<InitCameraCommand>()
        .To<AddTipOfTheDayCommand>()
        .To<GetCookiesCommand>()
        .To<PrepareServicesCommand>()
        .To<InitApplicationCommand>()
        .To<LoadScenesCommand>()
        .To<WaitForContextCreationCommand>()
        .To<InitExceptionTrackingCommand>()
        .To<InitLocalizationCommand>()
        .To<ShowFirstDeckCommand>()
        .InSequence();
}

} // namespace pino
