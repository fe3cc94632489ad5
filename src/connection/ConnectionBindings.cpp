#include "connection/ClanEvent.h"
#include "connection/images/AvatarService.h"
#include "connection/login/LobbyEntry.h"
#include "connection/login/LoginData.h"
#include "connection/login/LoginErrors.h"
#include "connection/login/LoginEvent.h"
#include "connection/login/RegisterPopups.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/ConnectionPopups.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/TableSurroundings.h"
#include "connection/user/UserEvent.h"
#include "connection/user/UserReloadedCommand.h"
#include "connection/user/WelcomeData.h"
#include "core/context/AppContext.h"
#include "core/context/ClientSetup.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "net/Http.h"
#include "wiring/Command.h"

namespace pino {

class ConnectAvatarsCommand : public Command {
    Inject<World> world{this};
    Inject<IHttpClient> web{this};

public:
    void Execute() override {
        const std::string address = ReadText(Data<WelcomeAnswer>().Config("hosts"), "avatars");
        world->System<AvatarService>().Connect(*web, address);
    }
};

void AppContext::MapUser() {
    RegisterCrossContextEvents<ClanEvent>();
    RegisterCrossContextEvents<UserEvent>();

    if (setup.userFolder.empty()) {
        preferences = std::make_unique<MemoryStore<IPreferenceStore>>();
        secrets = std::make_unique<MemoryStore<ISecretStore>>();
    } else {
        preferences = std::make_unique<FileStore<IPreferenceStore>>(setup.userFolder / "preferences.json");
        secrets = OpenSecretStore(setup.userFolder);
    }
    Bind<IPreferenceStore>().ToValue(*preferences).CrossContext();
    Bind<ISecretStore>().ToValue(*secrets).CrossContext();
    BindCrossContextSingleton<ICookieBridge, NoCookieBridge>();
    BindCrossContextSingleton<CookieService>();
    BindCrossContextSingleton<KavrinUser>();
    BindCrossContextSingleton<LoginData>();
    BindCrossContextSingleton<WelcomeData>();
    BindCrossContextSingleton<LeagueSession>();
    BindCrossContextSingleton<ITableSurroundings, TableSurroundings>();
    BindCrossContextSingleton<IAnalyticsService, NoAnalytics>();

    commandBinder.Bind(ServerCommandTypes::RELOAD_MY_USER).To<UserReloadedCommand>();
    commandBinder.Also(LoginEvent::WELCOME_DATA_RECEIVED).To<ConnectAvatarsCommand>();

    // They hang in the application's own place for popups.
    mediationBinder.Bind<BannedPopupView>().To<BannedPopupMediator>();
    mediationBinder.Bind<BadConnectionPopupView>().To<BadConnectionPopupMediator>();
    mediationBinder.Bind<NoConnectionPopupView>().To<NoConnectionPopupMediator>();
    mediationBinder.Bind<RegisterPopupView>().To<RegisterPopupMediator>();
    mediationBinder.Bind<ForgotPasswordPopupView>().To<ForgotPasswordPopupMediator>();
}

} // namespace pino
