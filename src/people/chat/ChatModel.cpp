/*
 * Keeps the user's conversations in one sorted list, looked up by chatId, and turns changes into
 * events. Partners and messages both enter through Make, which finds or creates the entry, so a
 * message may come before its partner is known, or after. SortConversations then restores the
 * order and tells CHAT_MESSAGE_UPDATE. Unread counts are kept apart: receiving a message does not
 * raise them, AddUnread does. Entries are shared pointers, so the current conversation outlives
 * its removal from the list.
 */
#include "people/chat/ChatModel.h"

#include <algorithm>

#include "events/ChatEvent.h"
#include "wiring/EventDispatcher.h"

namespace pino {

// Being online counts before messages: a partner who is online and has written nothing precedes
// one who is offline and wrote a minute ago. Two unknown partners compare as equal, which sorting
// needs.
bool Conversation::IsBefore(const Conversation& a, const Conversation& b) {
    if (!a.chatPartner || !b.chatPartner) return !a.chatPartner && b.chatPartner;
    if (a.chatPartner->IsOnline() != b.chatPartner->IsOnline()) return a.chatPartner->IsOnline();
    if (a.chats.empty() && b.chats.empty()) return a.chatId < b.chatId;
    if (a.chats.empty() || b.chats.empty()) return b.chats.empty();
    return a.chats.back().time > b.chats.back().time;
}

void ChatModel::Clear() {
    conversations.clear();
    // The current conversation stays, with its messages, for whoever still holds it; only the
    // unsent text goes.
    if (currentConversation) currentConversation->draft.clear();
}

// --- Partners

ConversationPtr ChatModel::GetConversation(const std::string& chatId) const {
    const auto found = std::ranges::find(conversations, chatId, &Conversation::chatId);
    return found == conversations.end() ? nullptr : *found;
}

// Looks before it creates, so that an id is not listed twice. A new entry goes to the end, out of
// order, until the caller sorts.
ConversationPtr ChatModel::Make(const std::string& chatId) {
    if (auto known = GetConversation(chatId)) return known;
    // The window may still show somebody who was removed before anything was written.
    if (currentConversation && currentConversation->chatId == chatId && currentConversation->chats.empty())
        return conversations.emplace_back(currentConversation);
    return conversations.emplace_back(std::make_shared<Conversation>(Conversation{chatId}));
}

void ChatModel::Put(ChatPartner partner) {
    const ConversationPtr conversation = Make(partner.Id());
    // Replaces the partner alone: chats, unread count and draft of a known conversation remain.
    conversation->chatPartner = std::move(partner);
}

void ChatModel::AddChatPartner(ChatPartner partner) {
    Put(std::move(partner));
    SortConversations();
}

void ChatModel::AddChatPartners(const std::vector<ChatPartner>& partners) {
    for (const ChatPartner& partner : partners) Put(partner);
    // Once for the whole batch, so listeners hear one CHAT_MESSAGE_UPDATE, and then
    // CHAT_PARTNERS_ADDED.
    SortConversations();
    dispatcher->Dispatch(ChatEvent::CHAT_PARTNERS_ADDED);
}

void ChatModel::LookUpUnknown() {
    // Walks over a copy, because a listener may add a partner or sort at once, which would
    // invalidate iterators into the list.
    for (const ConversationPtr& conversation : std::vector(conversations))
        if (!conversation->chatPartner) dispatcher->Dispatch(ChatEvent::UNKNOWN_CHAT_PARTNER, conversation->chatId);
}

void ChatModel::RemoveChatPartner(const std::string& chatId) {
    if (!HasChat(chatId)) Forget(chatId);
}

void ChatModel::Forget(const std::string& chatId) {
    // Must come before the erasing: ClearUnread finds the conversation in the list, and tells
    // nothing when it is gone.
    ClearUnread(chatId);
    std::erase_if(conversations, [&](const auto& each) { return each->chatId == chatId; });
    SortConversations();
}

void ChatModel::SortConversations() {
    // Stable, so conversations that compare as equal, such as two unknown ones, do not swap places
    // at each update.
    std::ranges::stable_sort(conversations, [](const auto& a, const auto& b) { return Conversation::IsBefore(*a, *b); });
    dispatcher->Dispatch(ChatEvent::CHAT_MESSAGE_UPDATE);
}

std::vector<ChatPartner> ChatModel::ChatPartners() const {
    std::vector<ChatPartner> partners;
    for (const auto& conversation : conversations)
        if (conversation->chatPartner) partners.push_back(*conversation->chatPartner);
    return partners;
}

std::vector<ChatPartner> ChatModel::RecentChatPartners() const {
    std::vector<ChatPartner> partners;
    for (const auto& conversation : conversations)
        if (conversation->chatPartner && !conversation->chats.empty()) partners.push_back(*conversation->chatPartner);
    return partners;
}

void ChatModel::UpdatePlayers(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& players) {
    // Goes by who was asked, not by who was answered: a uid missing in players must still reach
    // Update to become offline. Clans and unlisted uids are skipped.
    for (const std::string& uid : asked)
        if (const auto conversation = GetConversation(uid); conversation && conversation->Player()) conversation->Player()->Update(players);
    SortConversations();
}

void ChatModel::UpdatePlayer(const RequestedPlayer& player) {
    const ConversationPtr conversation = GetConversation(player.Uid());
    if (RequestedPlayer* known = conversation ? conversation->Player() : nullptr) known->Update(player);
    SortConversations();
}

// --- Messages

void ChatModel::ReceiveChat(ChatData message) {
    const ConversationPtr conversation = Make(message.id);
    conversation->chats.push_back(std::move(message));
    SortConversations();
}

void ChatModel::SendChat(ChatData message) {
    // The receiver must be set, for it is dereferenced unchecked; its id picks the conversation,
    // not message.id.
    const ConversationPtr conversation = Make(message.receiver->Id());
    conversation->chats.push_back(std::move(message));
    SortConversations();
}

ConversationPtr ChatModel::OpenChat(const ChatPartner& partner) {
    // Set before the partner is added, so that listeners to the update already find the new
    // current conversation.
    currentConversation = Make(partner.Id());
    AddChatPartner(partner);
    return currentConversation;
}

bool ChatModel::HasChat(const std::string& chatId) const {
    const auto conversation = GetConversation(chatId);
    return conversation && !conversation->chats.empty();
}

std::string ChatModel::GetNameById(const std::string& chatId) const {
    const auto conversation = GetConversation(chatId);
    return conversation && conversation->chatPartner ? conversation->chatPartner->Name() : "";
}

// --- What was not read yet

int ChatModel::GetUnreadPlayers() const {
    // Unread counts of 3, 0 and 2 give 2, not 5.
    return int(std::ranges::count_if(conversations, [](const auto& each) { return each->unreadMessages > 0; }));
}

int ChatModel::GetUnreadMessagesFromPlayer(const std::string& chatId) const {
    const auto conversation = GetConversation(chatId);
    return conversation ? conversation->unreadMessages : 0;
}

void ChatModel::AddUnread(const std::string& chatId) {
    const auto conversation = GetConversation(chatId);
    // Nothing is created here, so a first message has to be received before it is counted.
    if (!conversation) return;
    ++conversation->unreadMessages;
    dispatcher->Dispatch(ChatEvent::CHAT_MESSAGE_UNREAD_UPDATE, chatId);
}

void ChatModel::ClearUnread(const std::string& chatId) {
    const auto conversation = GetConversation(chatId);
    if (!conversation) return;
    conversation->unreadMessages = 0;
    dispatcher->Dispatch(ChatEvent::UNREAD_CHANGED, chatId);
}

} // namespace pino
