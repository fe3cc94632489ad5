#include "social/chat/ForgetPeopleCommand.h"

#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/Drafts.h"
#include "core/popups/IPopup.h"
#include "core/popups/NewsService.h"
#include "core/popups/PopupModel.h"
#include "game/table/RecentPlayersModel.h"
#include "people/chat/ChatModel.h"

namespace pino {

void ForgetLeftClansCommand::Execute() {
    for (const ChatPartner& partner : chat->ChatPartners())
        if (partner.Clan() && !user->GetClan(partner.Clan()->clanInfo->cid)) chat->Forget(partner.Id());
}

void ForgetPeopleCommand::Execute() {
    contacts->Clear();
    if (std::exchange(chat->owner, user->Uid()) != user->Uid()) {
        chat->Clear();
        news->Forget();
        drafts->ForgetAll();
        for (IPopup* popup : std::vector(popups->OpenPopups()))
            if (popup->Go().Get<DraftView>()) popup->Go().Destroy(); // a letter that was open when he was logged out
        recentPlayers->ClearPlayers();
    }
    ForgetLeftClansCommand::Execute();
    for (const ClanMembershipPtr& clan : user->Clans())
        if (chat->GetConversation(ChatPartner(clan).Id())) chat->AddChatPartner(clan); // as it is now
    chat->LookUpUnknown(); // the lost connection has taken along the answer
}

} // namespace pino
