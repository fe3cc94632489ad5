/*
 * Wires up the connection: which object stands behind each interface, and which command runs on
 * which event. MapConnection covers the user, the login data and what follows a welcome, while
 * MapServer covers the server, the backend and the watch over the line. A few small commands that
 * only pass data on are defined here as well. RegisterConnectionTypes makes the two connection
 * popups known by name.
 */
#include "connection/ConnectionBindings.h"

#include "connection/backend/BackendErrorPopupCommand.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/HttpBackend.h"
#include "connection/backend/Payments.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/server/ConnectionCommands.h"
#include "connection/server/ConnectionPopups.h"
#include "connection/server/Pinger.h"
#include "connection/server/Questions.h"
#include "connection/server/Server.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/UserReloadedCommand.h"
#include "connection/user/WelcomeData.h"
#include "events/ClanEvent.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "events/UserEvent.h"
#include "net/Http.h"
#include "people/AvatarService.h"
#include "people/PlayerNews.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

class ConnectAvatarsCommand : public Command {
    void Execute() override {
        // The welcome answer names the host for avatars, so the service can be connected only once
        // that answer has arrived.
        const std::string address = ReadText(Data<WelcomeAnswer>().Config("hosts"), "avatars");
        world->System<AvatarService>().Connect(*web, address);
        // A new welcome starts afresh: what was known of other players before it is dropped.
        world->System<PlayerNews>().Forget();
    }
    Inject<IHttpClient> web{this};
    Inject<World> world{this};
};

class PlayerNewsCommand : public Command {
    // The player is an array of his own, in the first place of the answer's array.
    void Execute() override { world->System<PlayerNews>().Add(*PlayerInfo::Read(Data<TypedArray>().Get<TypedArray>(0))); }
    Inject<World> world{this};
};

// Messages tell of chips and premium time that somebody has given or taken. A subscription may have prolonged what seems over.
class ReloadUserCommand : public Command {
    // Asks for the whole user again instead of working out what has changed. The answer goes to
    // UserReloadedCommand, bound to the same command type in MapConnection.
    void Execute() override { server->Send(ServerCommandTypes::RELOAD_MY_USER); }
    Inject<IServer> server{this};
};

class ReadClanInvitationsCommand : public Command {
    void Execute() override {
        // Stored before the event is dispatched, so that listeners who look at the user find the
        // new invitations.
        user->SetClanInvitations(Data<WelcomeAnswer>().At("clan_invitations"));
        dispatcher->Dispatch(ClanEvent::INVITATION_UPDATED); // who comes back may be looking at them
    }
    Inject<KavrinUser> user{this};
};

} // namespace

void MapConnection(BaseContext& context) {
    // Whoever asks for ICookieBridge gets NoCookieBridge from this binding.
    context.BindCrossContextSingleton<ICookieBridge, NoCookieBridge>();
    context.BindCrossContextSingleton<CookieService>();
    context.BindCrossContextSingleton<KavrinUser>();
    context.BindCrossContextSingleton<LoginData>();
    context.BindCrossContextSingleton<WelcomeData>();
    context.commandBinder.Bind(ServerCommandTypes::RELOAD_MY_USER).To<UserReloadedCommand>();
    // Both this and the end of premium time lead to the same reload, as either may mean that the
    // user's data is out of date.
    context.commandBinder.Bind(ServerCommandTypes::MESSAGE_POPUP).To<ReloadUserCommand>();
    context.commandBinder.Bind(UserEvent::PREMIUM_RAN_OUT).To<ReloadUserCommand>();
    context.commandBinder.Bind(ServerCommandTypes::REQUEST_USERS_STATUS).To<PlayerNewsCommand>();
    // One event starts two commands here. Neither uses what the other does, so their order does
    // not matter.
    context.commandBinder.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ConnectAvatarsCommand>().To<ReadClanInvitationsCommand>();

    // They hang in the application's own place for popups.
    context.mediationBinder.Bind<BadConnectionPopupView>().To<BadConnectionPopupMediator>();
    // A mediator is tied to each popup's view type, so whoever makes the popup need not know about
    // it.
    context.mediationBinder.Bind<NoConnectionPopupView>().To<NoConnectionPopupMediator>();
}

void MapServer(BaseContext& context) {
    // These events are shared across contexts, so a command or view in another context can hear
    // what the server and backend dispatch.
    context.RegisterCrossContextEvents<ServerCommandTypes>();
    context.RegisterCrossContextEvents<SocketEvent>();
    context.RegisterCrossContextEvents<BackendResponseEvent>();
    // Other code asks for IServer or IBackend and does not depend on the classes bound to them
    // here.
    context.BindCrossContextSingleton<IServer, Server>();
    context.BindCrossContextSingleton<Questions>();
    context.BindCrossContextSingleton<IBackend, HttpBackend>();
    context.BindCrossContextSingleton<Payments>();
    context.BindCrossContextSingleton<Pinger>();

    auto& commands = context.commandBinder;
    // The pinger runs from the login on. A failed login and a disconnect both stop it.
    commands.Bind(SocketEvent::LOGIN).To<StartPingerCommand>();
    commands.Bind(SocketEvent::LOGIN_ERROR).To<StopPingerCommand>();
    // A lost connection leads to a new attempt, while a time-out below has a command of its own.
    commands.Bind(SocketEvent::CONNECTION_LOST).To<ReconnectCommand>();
    commands.Bind(SocketEvent::ROOM_JOIN_ERROR).To<RoomJoinErrorCommand>();
    commands.Bind(ServerEvent::DISCONNECT).To<StopPingerCommand>();
    commands.Bind(ServerEvent::BAD_PING).To<CreateBadConnectionPopupCommand>();
    commands.Bind(ServerEvent::TIME_OUT).To<LoginNoConnectionCommand>();
    commands.Bind(BackendResponseEvent::ERROR).To<BackendErrorPopupCommand>();
    commands.Bind(ServerCommandTypes::ERROR).To<ServerErrorPopupCommand>();
}

void RegisterConnectionTypes(ComponentTypes& types) {
    // The text is the name under which the type is looked up, so it has to match the one used in
    // the templates.
    types.Register<BadConnectionPopupView>("BadConnectionPopupView");
    types.Register<NoConnectionPopupView>("NoConnectionPopupView");
}

} // namespace pino
