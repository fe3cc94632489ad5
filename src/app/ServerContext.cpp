/*
 * Sets up the part of the application that talks to the servers. The events of socket, server and
 * backend are registered across contexts, and server, backend and pinger are bound as singletons
 * that other contexts share. After that, events are tied to commands: the pinger starts with a
 * login and stops with a failed login or a disconnect, while errors and bad pings lead to popups.
 */
#include "app/ServerContext.h"

#include "app/start/VersionCheckCommand.h"
#include "connection/backend/BackendErrorPopupCommand.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/HttpBackend.h"
#include "connection/server/ConnectionCommands.h"
#include "connection/server/ConnectionPopups.h"
#include "connection/server/Pinger.h"
#include "connection/server/Server.h"
#include "events/ServerEvent.h"

namespace pino {

void ServerContext::mapBindings() {
    RegisterCrossContextEvents<ServerCommandTypes>();
    RegisterCrossContextEvents<SocketEvent>();
    RegisterCrossContextEvents<ServerEvent>();
    RegisterCrossContextEvents<BackendResponseEvent>();

    BindCrossContextSingleton<IServer, Server>();
    BindCrossContextSingleton<IBackend, HttpBackend>();
    BindCrossContextSingleton<Pinger>();

    commandBinder.Bind(ContextEvent::START).To<VersionCheckCommand>();
    commandBinder.Bind(SocketEvent::LOGIN).To<StartPingerCommand>();
    commandBinder.Bind(SocketEvent::LOGIN_ERROR).To<StopPingerCommand>();
    // A lost connection is answered by reconnecting, whereas a time-out below goes to a command of
    // its own.
    commandBinder.Bind(SocketEvent::CONNECTION_LOST).To<ReconnectCommand>();
    commandBinder.Bind(SocketEvent::ROOM_JOIN_ERROR).To<RoomJoinErrorCommand>();
    commandBinder.Bind(ServerEvent::DISCONNECT).To<StopPingerCommand>();
    commandBinder.Bind(ServerEvent::BAD_PING).To<CreateBadConnectionPopupCommand>();
    commandBinder.Bind(ServerEvent::TIME_OUT).To<LoginNoConnectionCommand>();
    commandBinder.Bind(BackendResponseEvent::ERROR).To<BackendErrorPopupCommand>();
    commandBinder.Bind(ServerCommandTypes::ERROR).To<ServerErrorPopupCommand>();

}

} // namespace pino
