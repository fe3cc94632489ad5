/*
 * Shows one clan in a list of chats with its unread count, and asks for the chat when clicked. The
 * row can be filled before or after its listeners are added; both paths end in ShowUnread, so the
 * count is right in either order.
 */
#include "social/chat/ClanConversationView.h"

#include "events/ChatEvent.h"
#include "people/chat/ChatModel.h"
#include "runtime/draw/Canvas.h"
#include "social/chat/Unread.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void ClanConversationView::OnInstantiate() {
    for (const char* name : {"Button_Chat", "Container_Name_Status"})
        OnClick(*this, name, &ClanConversationView::OnChatClicked);
}

void ClanConversationView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UNREAD_UPDATE, this, &ClanConversationView::OnUnread);
    dispatcher->UpdateListener(toAdd, ChatEvent::UNREAD_CHANGED, this, &ClanConversationView::OnUnread);
    if (toAdd) ShowUnread(); // it may have been filled before
}

// Null for an empty row and for an item of another kind; the other methods rely on this check.
ClanMembershipPtr ClanConversationView::Clan() const {
    const auto* shown = dynamic_cast<const ClanConversationItem*>(item.get());
    return shown ? shown->value : nullptr;
}

void ClanConversationView::SetData(DataItemPtr newItem) {
    item = std::move(newItem);
    Object().Require<Group>().SetAlpha(Clan() ? 1 : 0);
    if (Clan()) ShowClan(Object(), "Text_Name", Clan()->clanInfo);
    ShowUnread();
}

void ClanConversationView::ShowUnread() {
    // Without the injected model or a clan the count is 0, which hides the badge.
    const int count = chat && Clan() ? chat->GetUnreadMessagesFromPlayer(ChatPartner(Clan()).Id()) : 0;
    ShowUnreadCount(RequireChild(Object(), "Text_New_Message_Info"), count);
}

void ClanConversationView::OnUnread(const std::string& chatId) {
    // Both events reach every listening row, so each compares the id with its own.
    if (Clan() && ChatPartner(Clan()).Id() == chatId) ShowUnread();
}

void ClanConversationView::OnChatClicked() {
    if (!Clan()) return;
    dispatcher->Dispatch(ChatEvent::CHAT, Clan());
}

} // namespace pino
