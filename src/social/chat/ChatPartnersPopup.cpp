/*
 * Shows the people and clans the user can write to, in two fold-outs inside a popup. The mediator
 * requests the status of the friends, adds clans and friends to the chat model, and gives the view
 * the model's whole list of partners. Friends known from earlier are shown before the answer
 * comes. Later changes only mark the list as dirty, and a routine rebuilds it, so many messages in
 * a row do not each cause a rebuild.
 */
#include "social/chat/ChatPartnersPopup.h"

#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "people/chat/ChatModel.h"
#include "social/chat/ClanConversationView.h"
#include "ui/lists/PlayerItem.h"
#include "ui/lists/Waiting.h"

namespace pino {

void ChatPartnersView::OnInstantiate() {
    keepsPosition = true;
    Init({ChatPartnerType::CLAN, ChatPartnerType::PLAYER});
}

void ChatPartnersView::SetChatPartners(const std::vector<ChatPartner>& partners) {
    std::vector<DataItemPtr> clans, players;
    for (const ChatPartner& partner : partners) {
        // A partner is either a player or a clan. Where the app has no clans, a clan goes into
        // neither list.
        if (partner.Player())
            players.push_back(std::make_shared<PlayerItem>(*partner.Player()));
        else if (GetWorld().System<AppConfig>().hasClans)
            clans.push_back(std::make_shared<ClanConversationItem>(partner.Clan()));
    }
    // Read before the list is moved away, because the players' fold-out needs it below as well.
    const bool hasClans = !clans.empty();
    if (hasClans)
        SetFoldOut(ChatPartnerType::CLAN, {.items = std::move(clans),
                                           .term = "lang/chat/partners/clan",
                                           .itemTemplate = TemplateId::CLAN_CONVERSATION_CHAT,
                                           .foldoutTemplate = TemplateId::CONVERSATION_FOLDOUT});
    else
        RemoveFoldOut(ChatPartnerType::CLAN); // he has left the last one
    // Unlike the clans, this fold-out is set even when it is empty, so that its empty term can be
    // shown beside the clans.
    SetFoldOut(ChatPartnerType::PLAYER, {.items = std::move(players),
                                         .term = "lang/chat/partners/player",
                                         .itemTemplate = TemplateId::PLAYER_CONVERSATION,
                                         .foldoutTemplate = TemplateId::CONVERSATION_FOLDOUT,
                                         .addPlaceHolders = hasClans, // without them the page itself says that nobody is there
                                         .emptyTerm = "lang/lobby/friends_screen/nobody_met"});
}

void ChatPartnersPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    partners = Object().GetInChildren<ChatPartnersView>();
}

// --- Mediator

void ChatPartnersPopupMediator::OnRegister() {
    // AddPartners dereferences the friends, hence the check. The request goes out in either case,
    // to bring their status up to date.
    if (contacts->Friends()) AddPartners(); // whoever comes back from a chat finds them as he left them
    Request();
    chat->LookUpUnknown();
    Follow();
}

void ChatPartnersPopupMediator::Request() {
    dispatcher->Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::FRIENDS});
}

void ChatPartnersPopupMediator::UpdateListeners(bool toAdd) {
    view->onShown.UpdateListener(toAdd, this, &ChatPartnersPopupMediator::Follow);
    dispatcher->UpdateListener(toAdd, PlayerEvent::FRIEND_PLAYERS_UPDATED, this, &ChatPartnersPopupMediator::OnFriends);
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_REQUEST_FAILED, this, &ChatPartnersPopupMediator::OnFailure);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UPDATE, this, &ChatPartnersPopupMediator::SetDirty);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_PARTNERS_ADDED, this, &ChatPartnersPopupMediator::SetDirty);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ChatPartnersPopupMediator::OnClans);
    // The events come from different enums; EnumValue gives them one type, so that a single loop
    // can add or remove them.
    for (const EnumValue end : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::SWITCH_GAME), EnumValue(LoginEvent::SERVER_DATA_RECEIVED),
                                EnumValue(DeeplinkEvent::GOTO), EnumValue(ClanEvent::INBOX)})
        dispatcher->UpdateListener(toAdd, end, this, &ChatPartnersPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT, this, &ChatPartnersPopupMediator::MakeRoom);
    dispatcher->UpdateListener(toAdd, PopupEvent::SHOW, this, &ChatPartnersPopupMediator::OnPopup);
}

void ChatPartnersPopupMediator::OnFriends() {
    // The first answer fills the list, even if known friends were shown before. Later ones find
    // the flag set and do nothing here.
    if (!std::exchange(isAnswered, true)) AddPartners();
}

void ChatPartnersPopupMediator::AddPartners() {
    // From here on Refresh may rebuild the list, and a failed request no longer replaces it with
    // an error.
    areFriendsKnown = true;
    std::vector<ChatPartner> partners(user->Clans().begin(), user->Clans().end());
    partners.insert(partners.end(), contacts->Friends()->begin(), contacts->Friends()->end());
    chat->AddChatPartners(partners);
    // The list is read back from the chat model and not taken from the local one, because the
    // model also holds partners who are neither friends nor clans.
    view->partners->SetChatPartners(chat->ChatPartners());
    // Whatever was marked while the partners were being added is already in the list just shown.
    isDirty = false;
}

void ChatPartnersPopupMediator::OnClans() { chat->AddChatPartners({user->Clans().begin(), user->Clans().end()}); }

void ChatPartnersPopupMediator::OnFailure() {
    // A failure is shown only while there is nothing to see yet; trying again sends the same
    // request.
    if (!areFriendsKnown) ShowFailure(Object(), [this] { Request(); });
}

Routine ChatPartnersPopupMediator::Refresh() {
    for (;;) {
        co_await Seconds(0.5, [this] { return areFriendsKnown && isDirty; });
        // Lowered before the rebuild, so that a change reported during it raises the flag again
        // and is picked up in the next round.
        isDirty = false;
        view->partners->SetChatPartners(chat->ChatPartners());
    }
}

} // namespace pino
