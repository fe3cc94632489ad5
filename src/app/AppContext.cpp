#include "app/AppContext.h"

#include "app/start/ExceptionService.h"
#include "app/start/LanguageMemory.h"
#include "app/start/StartCommands.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/CoreServices.h"
#include "core/config/AppVersions.h"
#include "core/config/ClientSetup.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "game/cards/CardEvents.h"
#include "login/TipOfTheDay.h"
#include "net/GameTransport.h"
#include "net/Http.h"
#include "profile/decks/DeckCommands.h"
#include "settings/SettingsCommands.h"

namespace pino {

AppContext::AppContext(ClientSetup& aSetup, IHttpClient& aWeb, IGameTransport& aGame)
    : BaseContext(ContextType::APP), setup(aSetup), web(aWeb), game(aGame) {}

AppContext::~AppContext() = default;

void AppContext::mapBindings() {
    Bind<ClientSetup>().ToValue(setup).CrossContext();
    Bind<IHttpClient>().ToValue(web).CrossContext();
    Bind<IGameTransport>().ToValue(game).CrossContext();
    BindCoreServices(*this);

    // Heard by all contexts.
    RegisterCrossContextEvents<AppEvent>();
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

    using App = AppContext;
    MapFeatures(*this, &App::MapUser, &App::MapScenes, &App::MapNavigation, &App::MapSettings, &App::MapLevels,
                &App::MapItems, &App::MapPlayers, &App::MapPopups, &App::MapLegal, &App::MapHelp, &App::MapStart);
}

// From here to the login; each step waits for the one before. The login scene goes on at VERSION_CHECKED.
void AppContext::MapStart() {
    BindCrossContextSingleton<AppVersions>();
    Bind<ExceptionService>().ToSingleton();
    Bind<LanguageMemory>().ToSingleton();
    mediationBinder.Bind<TipOfTheDayView>().To<TipOfTheDayMediator>();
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
