#include "core/context/AppContext.h"

#include "connection/PlayerEvent.h"
#include "core/CoreServices.h"
#include "core/context/AppEvent.h"
#include "core/context/ClientSetup.h"
#include "core/screens/ScreenEvent.h"
#include "game/cards/CardEvents.h"
#include "game/table/TableEvents.h"
#include "net/GameTransport.h"
#include "net/Http.h"
#include "profile/ProfileEvent.h"
#include "shop/ShopEvent.h"
#include "tournaments/CompetitionEvent.h"
#include "tournaments/TournamentEvent.h"

namespace pino {

AppContext::AppContext(ClientSetup& aSetup, IHttpClient& aWeb, IGameTransport& aGame)
    : BaseContext(ContextType::APP), setup(aSetup), web(aWeb), game(aGame) {}

void AppContext::mapBindings() {
    Bind<ClientSetup>().ToValue(setup).CrossContext();
    Bind<IHttpClient>().ToValue(web).CrossContext();
    Bind<IGameTransport>().ToValue(game).CrossContext();
    BindCoreServices(*this);

    // Heard by all contexts.
    RegisterCrossContextEvents<AppEvent>();
    RegisterCrossContextEvents<CardEvent>();
    RegisterCrossContextEvents<CompetitionEvent>();
    RegisterCrossContextEvents<GameEvent>();
    RegisterCrossContextEvents<HintEvent>();
    RegisterCrossContextEvents<PlayerEvent>();
    RegisterCrossContextEvents<ProfileEvent>();
    RegisterCrossContextEvents<ScreenEvent>();
    RegisterCrossContextEvents<ShopEvent>();
    RegisterCrossContextEvents<TournamentEvent>();

    MapScenes();
    MapNavigation();
    MapSettings();
    MapLevels();
    MapPopups();
}

} // namespace pino
