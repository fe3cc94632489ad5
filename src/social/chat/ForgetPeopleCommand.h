#pragma once
#include "wiring/Command.h"

namespace pino {

class ChatModel;
class Contacts;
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

} // namespace pino
