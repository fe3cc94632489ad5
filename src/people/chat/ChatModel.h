#pragma once
#include <map>
#include <optional>

#include "base/Clock.h"
#include "people/chat/ChatPartner.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;

enum class ChatMessageType {
    CHAT_MESSAGE_ME,
    CHAT_MESSAGE_OTHER,
    SYSTEM_MESSAGE, // what the server says about the partner
    CHAT_MESSAGE_ADMIN
};

// One message. Names and texts are other people's: literal text.
struct ChatData {
    std::string id = {}; // of the conversation; empty at the table
    std::string senderName = {};
    std::string message = {};
    Clock::WallTime time = {};
    ChatMessageType type = ChatMessageType::CHAT_MESSAGE_OTHER;
    std::optional<ChatPartner> receiver = {}; // of what the user writes
};

struct Conversation {
    std::string chatId;
    std::optional<ChatPartner> chatPartner = {}; // none until it is known who has written
    std::vector<ChatData> chats = {};            // the oldest first
    int unreadMessages = 0;
    std::string draft = {}; // begun, and not sent yet; or lost on its way

    void AddToDraft(const std::string& text) { draft += (draft.empty() ? "" : " ") + text; }
    RequestedPlayer* Player() { return chatPartner ? chatPartner->Player() : nullptr; } // none for a clan, or unknown
    // The order of lists: who can answer first, then by the newest message, then by id. Who is unknown comes first.
    static bool IsBefore(const Conversation& a, const Conversation& b);
};
using ConversationPtr = std::shared_ptr<Conversation>;

// What the user and others have written to each other since he came: one for all contexts. Messages of the table are
// not kept here.
class ChatModel : public Injectable {
public:
    std::string owner; // whose chats these are: his uid
    void Clear(); // tells nothing

    // Everybody who can be written to. Who is known already keeps his messages. Tells CHAT_PARTNERS_ADDED.
    void AddChatPartners(const std::vector<ChatPartner>& partners);
    void AddChatPartner(ChatPartner partner);
    void LookUpUnknown(); // asks again who they are, for no answer may have come: tells UNKNOWN_CHAT_PARTNER
    void RemoveChatPartner(const std::string& chatId); // unless something was written
    void Forget(const std::string& chatId);

    void ReceiveChat(ChatData message);
    void SendChat(ChatData message);
    // For a window: the conversation with this partner, which is current from now on.
    ConversationPtr OpenChat(const ChatPartner& partner);
    const ConversationPtr& CurrentConversation() const { return currentConversation; } // none before the first

    ConversationPtr GetConversation(const std::string& chatId) const; // or none
    bool HasChat(const std::string& chatId) const;                    // something was written
    std::string GetNameById(const std::string& chatId) const;         // or empty
    const std::vector<ConversationPtr>& Conversations() const { return conversations; }
    std::vector<ChatPartner> ChatPartners() const;
    std::vector<ChatPartner> RecentChatPartners() const; // with whom something was written

    // --- What was not read yet
    int GetUnreadPlayers() const; // conversations, not messages
    int GetUnreadMessagesFromPlayer(const std::string& chatId) const;
    void AddUnread(const std::string& chatId);
    void ClearUnread(const std::string& chatId);

    // Takes over what the service tells of the players it was asked for. By uid; who is missing is offline.
    void UpdatePlayers(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& players);
    void UpdatePlayer(const RequestedPlayer& player); // this one alone

private:
    ConversationPtr Make(const std::string& chatId);
    void Put(ChatPartner partner);
    void SortConversations(); // tells CHAT_MESSAGE_UPDATE

    Inject<EventDispatcher> dispatcher{this};
    std::vector<ConversationPtr> conversations; // in order
    ConversationPtr currentConversation;
};

} // namespace pino
