#pragma once
#include "wiring/Command.h"

namespace pino {

class ChatModel;
class Contacts;
class Drafts;
class KavrinUser;
class NewsService;
class PopupModel;
class RecentPlayersModel;

// For ClanEvent::CLANS_CHANGED: nobody reads what is written to a clan by somebody who has left it.
class ForgetLeftClansCommand : public Command {
public:
    void Execute() override;

protected:
    Inject<ChatModel> chat{this};
    Inject<KavrinUser> user{this};
};

// At each login, for a new user must find nothing of the old one: no chats, no friends, nobody he has met, nothing half
// written. Who comes back, as after a lost connection, finds what was written to him: nobody else keeps it.
class ForgetPeopleCommand : public ForgetLeftClansCommand {
public:
    void Execute() override;

private:
    Inject<Contacts> contacts{this};
    Inject<Drafts> drafts{this};
    Inject<NewsService> news{this};
    Inject<PopupModel> popups{this};
    Inject<RecentPlayersModel> recentPlayers{this};
};

} // namespace pino
