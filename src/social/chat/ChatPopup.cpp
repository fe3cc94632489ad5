/*
 * Shows one conversation in a window and lets the user write into it. The mediator passes the
 * current conversation and the user's name to the view, which binds picture, name, status and
 * message list to them. What is typed leaves through a signal that the mediator turns into an
 * event; new messages and unread counts come back as events. The conversation's draft carries
 * unsent words from one window to the next: Init takes them out, OnDestroyed puts them back. Init
 * has to run before anything that reads the conversation.
 */
#include "social/chat/ChatPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/screens/OtherPlaces.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "runtime/input/InputField.h"
#include "runtime/text/Text.h"
#include "social/chat/MessageList.h"
#include "social/chat/Unread.h"
#include "social/friends/PlayerStatusText.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ClanView.h"

namespace pino {

void ChatPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    list = Object().GetInChildren<MessageList>();
    input = &RequireChild(Object(), "InputField_Chat").Require<InputField>();
    OnClick(*this, "Button_Send", &ChatPopupView::Send);
    OnClick(*this, "Button_Popup_Return", &ChatPopupView::Return);
}

// Words still in the line go to the draft, so closing the window does not lose them. A window that
// was never initialised has no conversation and skips this.
void ChatPopupView::OnDestroyed() {
    if (conversation && !input->IsEmpty()) conversation->AddToDraft(input->GetText());
}

// Runs again when the connection returns, so it sets both halves of each player/clan pair instead
// of relying on a fresh window. Words typed meanwhile survive, as TakeDraft leaves a filled line
// alone.
void ChatPopupView::Init(const ConversationPtr& newConversation, const std::string& anOwnName) {
    conversation = newConversation, ownName = anOwnName;
    TakeDraft();
    const ChatPartner& partner = *conversation->chatPartner;
    const RequestedPlayer* player = partner.Player();
    const SceneObject& picture = RequireChild(Object(), player ? "Image_Avatar" : "Image_Clan");
    auto& avatar = picture.Require<AvatarView>();
    if (player) avatar.Init(partner.Avatar());
    else picture.Require<ClanView>().Init(partner.Clan()->clanInfo);
    auto& name = RequireChild(Object(), player ? "Text_Chatpartner" : "Text_Chatpartner_Clan").Require<Text>();
    // The clan picture needs an AvatarView too, since the name label is set through it in both
    // cases.
    avatar.SetNameLabel(&name);
    RequireChild(Object(), "Image_Avatar").SetActive(player);
    RequireChild(Object(), "Image_Clan").SetActive(!player);
    RequireChild(Object(), "Text_Chatpartner").SetActive(player);
    RequireChild(Object(), "Text_Chatpartner_Clan").SetActive(!player);
    RequireChild(Object(), "Text_Status").Parent()->SetActive(player);
    // Must happen before `status` is overwritten: a listener left on an earlier status would later
    // call ShowPartnerStatus, which dereferences `status` without a check, and for a clan that is
    // null.
    if (status) status->onChanged.RemoveListener(this, &ChatPopupView::ShowPartnerStatus);
    status = player ? player->status : nullptr;
    if (status) {
        status->onChanged.AddListener(this, &ChatPopupView::ShowPartnerStatus);
        ShowPartnerStatus();
    }
    // This pointer shares ownership of the whole conversation but points at its `chats`, so the
    // list sees messages that are added later and keeps them alive.
    list->Show({conversation, &conversation->chats});
}

void ChatPopupView::ShowPartnerStatus() { ShowStatus(RequireChild(Object(), "Text_Status"), *status); }

void ChatPopupView::SetUnreadText(int count) { ShowUnreadCount(RequireChild(Object(), "Text_New_Message_Info"), count); }

void ChatPopupView::OnMessageReceived() {
    list->Update();
    TakeDraft();
}

// What he has begun to write, or what did not arrive, as soon as the line is free for it. The words that have no room there follow.
void ChatPopupView::TakeDraft() {
    // Words being typed are not overwritten; the draft waits until the line is empty.
    if (!input->IsEmpty()) return;
    std::string& draft = conversation->draft;
    // The field itself tells how much fits: if it keeps 10 characters of "hello big world", the
    // last blank up to there is at 9, the line gets "hello big" and the draft keeps "world".
    // Without a blank, rfind gives npos and the cut stays at 10.
    input->SetText(draft);
    std::size_t end = input->GetText().size();
    if (end < draft.size()) end = std::min(end, draft.rfind(' ', end));
    input->SetText(draft.substr(0, end));
    draft.erase(0, end);
    // When only blanks are left, the search gives npos and the whole rest is erased.
    draft.erase(0, draft.find_first_not_of(' '));
}

void ChatPopupView::Send() {
    const std::string text = input->GetText();
    // Emptied before the check, so a line of mere blanks disappears without being sent.
    input->SetText("");
    if (!GetWorld().System<AppConfig>().IsMobileFlow()) input->Select();
    if (!HasWords(text)) return;
    onSendClicked.Dispatch({.id = conversation->chatId,
                            .senderName = ownName,
                            .message = text,
                            .time = GetWorld().GetClock().Now(),
                            .type = ChatMessageType::CHAT_MESSAGE_ME,
                            .receiver = conversation->chatPartner});
}

void ChatPopupView::Return() {
    // A second click on a window that is already going must not ask for the partners again.
    if (Object().IsDying()) return;
    Object().Destroy();
    onReturnClicked.Dispatch();
}

// --- Mediator

void ChatPopupMediator::OnRegister() {
    view->Init(chat->CurrentConversation(), user->Name());
    ShowUnread();
}

void ChatPopupMediator::UpdateListeners(bool toAdd) {
    view->onSendClicked.UpdateListener(toAdd, this, &ChatPopupMediator::Send);
    view->onReturnClicked.UpdateListener(toAdd, this, &ChatPopupMediator::ShowPartners);
    view->onClose.UpdateListener(toAdd, this, &ChatPopupMediator::ShowPartners);
    for (const EnumValue end : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::SWITCH_GAME)})
        dispatcher->UpdateListener(toAdd, end, this, &ChatPopupMediator::Leave);
    for (const EnumValue place : otherPlaces) dispatcher->UpdateListener(toAdd, place, this, &ChatPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ChatPopupMediator::OnClans);
    dispatcher->UpdateListener(toAdd, LoginEvent::SERVER_DATA_RECEIVED, this, &ChatPopupMediator::Reopen);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UPDATE, view, &ChatPopupView::OnMessageReceived);
    dispatcher->UpdateListener(toAdd, ChatEvent::UNREAD_CHANGED, this, &ChatPopupMediator::ShowUnread);
}

void ChatPopupMediator::ShowPartners() { dispatcher->Dispatch(ChatEvent::CHAT_PARTNERS); }

// The connection is back: the partner may have changed meanwhile, and the clan may have gone.
void ChatPopupMediator::Reopen() { chat->GetConversation(view->ChatId()) ? OnRegister() : Leave(); }

// Whoever has to leave a clan goes on writing to his friends.
void ChatPopupMediator::OnClans() {
    // Null for a player, so a chat with a friend stays open whatever happens to the clans.
    const ClanMembershipPtr clan = chat->CurrentConversation()->chatPartner->Clan();
    if (clan && !user->GetClan(clan->clanInfo->cid)) Leave();
}

void ChatPopupMediator::ShowUnread() { view->SetUnreadText(chat->GetUnreadPlayers()); }

void ChatPopupMediator::Send(const ChatData& message) { dispatcher->Dispatch(ChatEvent::CHAT_MESSAGE_SEND, message); }

} // namespace pino
