#pragma once

namespace pino {

// Talk between players. The payload stands beside each.
enum class ChatEvent {
    CHAT_MESSAGE_UPDATE,
    CHAT_MESSAGE_UNREAD_UPDATE, // std::string, a chat's id
    CLEAR_UNREAD_CALLED,        // std::string
    UNREAD_CHANGED,             // std::string
    UNKNOWN_CHAT_PARTNER,       // std::string, a uid
    BUBBLE_MESSAGE,             // BubbleChatData
    SEND_PUBLIC_MESSAGE,        // std::string
    SEND_PRIVATE_MESSAGE,
    RECEIVED_PUBLIC_MESSAGE,    // ChatData
    CHAT,                       // std::shared_ptr<PlayerInfo>, ClanMembershipPtr or ChatPartner: opens the window
    CHAT_PARTNERS,              // opens the list of everybody who can be written to
    CHAT_PARTNERS_ADDED,
    CHAT_MESSAGE_SEND,          // ChatData
    OPEN_CLICK_CHAT,
    CLOSE_CLICK_CHAT,
    SEND_CLICK_CHAT,            // ClickChatMessage
    CHAT_FOCUS
};

// What can be said at the table by one tap. The numbers travel.
enum class ClickChatMessage { HELLO, WELL_PLAYED, THANKS, IT_CANT_BE, WOW, IM_SORRY };

} // namespace pino
