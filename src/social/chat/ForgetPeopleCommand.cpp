#include "social/chat/ForgetPeopleCommand.h"

#include "connection/user/Contacts.h"
#include "game/table/RecentPlayersModel.h"
#include "people/chat/ChatModel.h"

namespace pino {

void ForgetPeopleCommand::Execute() {
    chat->Clear();
    contacts->Clear();
    recentPlayers->ClearPlayers();
}

} // namespace pino
