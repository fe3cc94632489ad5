#include "social/chat/ForgetPeopleCommand.h"

#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "game/table/RecentPlayersModel.h"
#include "people/chat/ChatModel.h"

namespace pino {

void ForgetPeopleCommand::Execute() {
    chat->Clear();
    contacts->Clear();
    recentPlayers->ClearPlayers();
}

void ForgetLeftClansCommand::Execute() {
    for (const ChatPartner& partner : chat->ChatPartners())
        if (partner.Clan() && !user->GetClan(partner.Clan()->clanInfo->cid)) chat->Forget(partner.Id());
}

} // namespace pino
