/*
 * Fills the context that all scenes share. mapBindings goes from the ground up: shared events, the
 * objects handed in by Client, the stores, the core services, then what the setup adds, and the
 * features last. Objects that Client owns are bound by reference, while the two stores belong to
 * this class.
 */
#include "app/AppContext.h"

#include "app/AppBindings.h"
#include "clans/ClanBindings.h"
#include "connection/ConnectionBindings.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/CoreServices.h"
#include "core/config/ClientSetup.h"
#include "core/links/WebShareDialog.h"
#include "core/popups/PopupBindings.h"
#include "events/SharedEvents.h"
#include "help/HelpBindings.h"
#include "integrations/NoOutsideServices.h"
#include "integrations/social/IFacebookService.h"
#include "legal/LegalBindings.h"
#include "lobby/LobbyBindings.h"
#include "login/LoginBindings.h"
#include "marketing/MarketingBindings.h"
#include "net/GameTransport.h"
#include "net/Http.h"
#include "profile/ProfileBindings.h"
#include "settings/SettingsBindings.h"
#include "shop/ShopBindings.h"
#include "shop/rewards/RewardBindings.h"
#include "shop/slots/SlotBindings.h"
#include "social/SocialBindings.h"
#include "statistics/StatisticsBindings.h"
#include "table/TableBindings.h"
#include "tournaments/TournamentBindings.h"
#include "tutorial/TutorialBindings.h"

namespace pino {

AppContext::AppContext(ClientSetup& aSetup, IHttpClient& aWeb, IGameTransport& aGame)
    : BaseContext(ContextType::APP), setup(aSetup), web(aWeb), game(aGame) {}

// Needs the full types of the stores, which the header only declares; therefore it stands here and
// not there.
AppContext::~AppContext() = default;

void AppContext::mapBindings() {
    for (const TypeKey events : SharedEvents()) ShareEvents(events);
    Bind<ClientSetup>().ToValue(setup).CrossContext();
    Bind<IHttpClient>().ToValue(web).CrossContext();
    Bind<IGameTransport>().ToValue(game).CrossContext();
    // Before the services and features, which may ask for a store as soon as they are bound.
    BindStores();
    BindCoreServices(*this);
    BindNoOutsideServices(*this);

    // From here on the setup may replace defaults, so these lines stay below
    // BindNoOutsideServices. Each is optional: an empty dialog address, an unset function or a
    // null network leaves what was bound before.
    if (!setup.socialPage.dialog.empty()) BindCrossContextSingleton<IShareDialog, WebShareDialog>();
    if (setup.bindOutside) setup.bindOutside(*this);
    if (setup.bindConsole) setup.bindConsole(*this);

    if (setup.socialNetwork) Bind<IFacebookService>().ToValue(*setup.socialNetwork).CrossContext();

    // A feature that must work in every scene adds its function here; others belong into SceneContexts.cpp.
    MapFeatures(*this,
                MapAccount,
                MapClans,
                MapComeback,
                MapConnection,
                MapHeldRewards,
                MapHelp,
                MapLegal,
                MapLobbyNews,
                MapMarketing,
                MapNavigation,
                MapPopups,
                MapProfile,
                MapScenes,
                MapSettings,
                MapShop,
                MapSlotMachineModel,
                MapSocial,
                MapStart,
                MapStatistics,
                MapTournaments,
                MapTutorial);
}

void AppContext::BindStores() {
    // Without a user folder there is nowhere to write, so settings and secrets live in memory and
    // are gone with this context.
    if (setup.userFolder.empty()) {
        preferences = std::make_unique<MemoryStore<IPreferenceStore>>();
        secrets = std::make_unique<MemoryStore<ISecretStore>>();
    } else {
        preferences = OpenPreferenceStore(setup.userFolder);
        secrets = OpenSecretStore(setup.userFolder);
    }
    // The bindings refer to the objects held by the two members. Replacing a member later would
    // leave them pointing to a deleted store.
    Bind<IPreferenceStore>().ToValue(*preferences).CrossContext();
    Bind<ISecretStore>().ToValue(*secrets).CrossContext();
}

} // namespace pino
