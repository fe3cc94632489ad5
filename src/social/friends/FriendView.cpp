/*
 * Shows one player in a list row, with his status and unread count, and turns clicks into events
 * for chatting or for looking at him. SetData swaps the item and moves the status listener along
 * with it; later changes arrive through that status or the unread events.
 */
#include "social/friends/FriendView.h"

#include "connection/user/KavrinUser.h"
#include "events/ChatEvent.h"
#include "events/PlayerEvent.h"
#include "people/chat/ChatModel.h"
#include "runtime/draw/Canvas.h"
#include "social/chat/Unread.h"
#include "social/friends/PlayerStatusText.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/PlayerItem.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void FriendView::OnInstantiate() {
    OnClick(*this, "Button_Chat", &FriendView::OnChatClicked);
    OnClick(*this, "Container_Name_Status", &FriendView::OnPlayerClicked);
}

void FriendView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UNREAD_UPDATE, this, &FriendView::OnUnread);
    dispatcher->UpdateListener(toAdd, ChatEvent::UNREAD_CHANGED, this, &FriendView::OnUnread);
    if (toAdd) ShowUnread(); // it may have been filled before
}

// The pointer reaches into `item`, so it must not be kept once SetData replaces that. Null means
// an empty row or another kind of item.
const RequestedPlayer* FriendView::Player() const {
    const auto* shown = dynamic_cast<const PlayerItem*>(item.get());
    return shown ? &shown->player : nullptr;
}

void FriendView::SetData(DataItemPtr newItem) {
    item = std::move(newItem);
    const RequestedPlayer* player = Player();
    Object().Require<Group>().SetAlpha(player ? 1 : 0);
    Follow(player ? player->status : nullptr);
    if (player) ShowPlayer(Object(), player->playerInfo);
    ShowUnread();
}

void FriendView::Follow(std::shared_ptr<PlayerStatus> newStatus) {
    // The status is shared with others and can outlive this row's interest in it. Without the
    // removal, changes of the previous player would go on redrawing the row.
    if (status) status->onChanged.RemoveListener(this, &FriendView::ShowPlayerStatus);
    status = std::move(newStatus);
    if (!status) return;
    status->onChanged.AddListener(this, &FriendView::ShowPlayerStatus);
    ShowPlayerStatus();
}

void FriendView::ShowPlayerStatus() {
    ShowStatus(RequireChild(Object(), "Text_Status"), *status);
    RequireChild(Object(), "Online").SetActive(status->isOnline);
    // Half transparent is only a hint: OnChatClicked does not look at the status.
    RequireChild(Object(), "Button_Chat").Require<Group>().SetAlpha(status->isOnline ? 1 : 0.5f);
}

void FriendView::ShowUnread() {
    const int count = chat && Player() ? chat->GetUnreadMessagesFromPlayer(Player()->Uid()) : 0;
    ShowUnreadCount(RequireChild(Object(), "Text_New_Message_Info"), count);
}

void FriendView::OnUnread(const std::string& chatId) {
    if (Player() && Player()->Uid() == chatId) ShowUnread();
}

void FriendView::OnChatClicked() {
    // The user may stand in a list himself; his own chat button does nothing.
    if (!Player() || Player()->Uid() == user->Uid()) return;
    dispatcher->Dispatch(ChatEvent::CHAT, ChatPartner(*Player()));
}

void FriendView::OnPlayerClicked() {
    if (Player()) dispatcher->Dispatch(PlayerEvent::PLAYER_CLICKED, Player()->playerInfo);
}

} // namespace pino
