#pragma once
#include "wiring/Command.h"

namespace pino {

class ChatModel;
class Contacts;
class KavrinUser;
class RecentPlayersModel;

// At each login, for a new user must find nothing of the old one: no chats, no friends, nobody he has met.
class ForgetPeopleCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ChatModel> chat{this};
    Inject<Contacts> contacts{this};
    Inject<RecentPlayersModel> recentPlayers{this};
};

// For ClanEvent::CLANS_CHANGED: nobody reads what is written to a clan by somebody who has left it.
class ForgetLeftClansCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ChatModel> chat{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
