#pragma once
#include "wiring/Command.h"

namespace pino {

class IAnalyticsService;
class GameModel;
class IServer;
class KavrinUser;
class Settings;
class World;
struct LoginData;
struct PlayerInfo;

// For ChatEvent::SEND_PUBLIC_MESSAGE: to all at the table.
class SendPublicMessageCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
    Inject<LoginData> loginData{this};
};

// What players say to all at the table.
class ReceiveTableChatCommand : public Command {
protected:
    bool IsIgnored(const PlayerInfo& sender) const;

    Inject<GameModel> table{this};
    Inject<KavrinUser> user{this};
    Inject<Settings> settings{this};
};

// For SocketEvent::PUBLIC_MESSAGE. Also the own message comes back.
class ReceivePublicMessageCommand : public ReceiveTableChatCommand {
public:
    void Execute() override;
};

// What the people who run the service have to say to the player.
class AdminMessageCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// For ChatEvent::SEND_CLICK_CHAT.
class SendClickChatCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<IServer> server{this};
};

// For ServerCommandTypes::COMMON_S_QUICK_CHAT.
class ReceivedQuickChatCommand : public ReceiveTableChatCommand {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
