/*
 * Wires what belongs to the player into the application's context: where his preferences and
 * secrets are kept, his account and session models, the deck in use, and which command or mediator
 * answers which event or popup. MapUser does it in one pass, stores first, since their bindings
 * need objects that exist. The stores, models and services are bound across contexts, so that a
 * scene with a context of its own can ask for them too. Later, when welcome data arrives,
 * ConnectAvatarsCommand passes on the address it carries.
 */
#include "app/AppContext.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/ConnectionPopups.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/UserReloadedCommand.h"
#include "connection/user/WelcomeData.h"
#include "core/config/ClientSetup.h"
#include "core/popups/OpenPopupCommand.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/UserEvent.h"
#include "game/cards/CardAtlas.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "login/Claiming.h"
#include "login/Greeting.h"
#include "login/LobbyEntry.h"
#include "login/LoginErrors.h"
#include "login/RegisterPopups.h"
#include "net/Http.h"
#include "people/AvatarService.h"
#include "profile/TableSurroundings.h"
#include "profile/decks/DeckCommands.h"
#include "wiring/Command.h"

namespace pino {

class ConnectAvatarsCommand : public Command {
    Inject<World> world{this};
    Inject<IHttpClient> web{this};

public:
    void Execute() override {
        // Must run on an event that carries a WelcomeAnswer, as the binding to
        // WELCOME_DATA_RECEIVED provides: the avatars' address is read out of its "hosts" entry.
        const std::string address = ReadText(Data<WelcomeAnswer>().Config("hosts"), "avatars");
        world->System<AvatarService>().Connect(*web, address);
    }
};

void AppContext::MapUser() {
    RegisterCrossContextEvents<ClanEvent>();
    RegisterCrossContextEvents<UserEvent>();

    // Without a user folder both stores live in memory and end with this context, so such a run
    // keeps neither preferences nor secrets for the next.
    if (setup.userFolder.empty()) {
        preferences = std::make_unique<MemoryStore<IPreferenceStore>>();
        secrets = std::make_unique<MemoryStore<ISecretStore>>();
    } else {
        preferences = std::make_unique<FileStore<IPreferenceStore>>(setup.userFolder / "preferences.json");
        secrets = OpenSecretStore(setup.userFolder);
    }
    // The members own the stores, so they must be filled before this line and stay as long as
    // anyone may use the bindings.
    Bind<IPreferenceStore>().ToValue(*preferences).CrossContext();
    Bind<ISecretStore>().ToValue(*secrets).CrossContext();
    BindCrossContextSingleton<ICookieBridge, NoCookieBridge>();
    BindCrossContextSingleton<CookieService>();
    BindCrossContextSingleton<KavrinUser>();
    BindCrossContextSingleton<LoginData>();
    BindCrossContextSingleton<WelcomeData>();
    BindCrossContextSingleton<LeagueSession>();
    BindCrossContextSingleton<ITableSurroundings, TableSurroundings>();
    // Outside services: none of them is part of this build.
    BindCrossContextSingleton<IAdService, NoAds>();
    // The interfaces stay bound all the same, so code that injects them still resolves.
    BindCrossContextSingleton<IAnalyticsService, NoAnalytics>();
    BindCrossContextSingleton<IAttributionService, NoAttribution>();
    BindCrossContextSingleton<ICustomerMessaging, NoCustomerMessaging>();

    BindCrossContextSingleton<DeckInUse>();
    GetWorld().System<CardAtlas>(); // from now on texts know how cards are called
    commandBinder.Bind(AppEvent::DECK_SELECTED).To<LoadDeckCommand>();
    commandBinder.Bind(AppEvent::LANGUAGE_CHANGED).To<ReloadDeckCommand>();

    // An account for those who play without one. By mail is the only way, so there is nothing to choose from.
    commandBinder.Bind(ScreenEvent::SCREEN_READY).To<FirstLoginSuccessCommand>().To<WelcomeByNameCommand>().To<CheckClaimSuggestionCommand>();
    // A suggestion only opens the popup; the claim by mail waits for CLAIM_REQUESTED, an event of
    // its own.
    commandBinder.Bind(ProfileEvent::CLAIM_SUGGESTED).To<OpenPopupCommand<TemplateId::POPUP_SAVE_ACCOUNT>>();
    commandBinder.Bind(ProfileEvent::CLAIM_REQUESTED).To<ClaimAnonymousMailCommand>();

    commandBinder.Bind(ServerCommandTypes::RELOAD_MY_USER).To<UserReloadedCommand>();
    commandBinder.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ConnectAvatarsCommand>();

    // They hang in the application's own place for popups.
    mediationBinder.Bind<BannedPopupView>().To<BannedPopupMediator>();
    mediationBinder.Bind<BadConnectionPopupView>().To<BadConnectionPopupMediator>();
    mediationBinder.Bind<NoConnectionPopupView>().To<NoConnectionPopupMediator>();
    mediationBinder.Bind<RegisterPopupView>().To<RegisterPopupMediator>();
    mediationBinder.Bind<SaveProfilePopupView>().To<SaveProfilePopupMediator>();
    mediationBinder.Bind<ForgotPasswordPopupView>().To<ForgotPasswordPopupMediator>();
}

} // namespace pino
