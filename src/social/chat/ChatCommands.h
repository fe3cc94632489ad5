#pragma once
#include "people/chat/ChatModel.h"
#include "social/friends/PlayerRequests.h"

namespace pino {

class KavrinUser;
class IServer;
class Questions;
class ScreenModel;
class World;
struct LoginData;

// For ChatEvent::CHAT, with the player or clan to write to.
class ChatPartnerCommand : public Command {
protected:
    std::optional<ChatPartner> ReadPartner() const;
    Inject<ChatModel> chat{this};
    Inject<KavrinUser> user{this};
};

// Members of the user's clans, and those who have written, can always be answered; to begin with somebody else takes premium
// and an account that can be reached. Who lacks them hears so before he agrees to the terms.
class ChatPremiumCheckCommand : public ChatPartnerCommand {
public:
    void Execute() override;
};

class ChatAccountCheckCommand : public ChatPartnerCommand {
public:
    void Execute() override;

private:
    Inject<LoginData> loginData{this};
};

class ChatPopupCommand : public ChatPartnerCommand {
public:
    void Execute() override;

private:
    void OnPlayer(const TypedArray& answer);
    Inject<Questions> questions{this};
    Inject<World> world{this};
};

// What those are doing with whom the user writes; on the screen with his friends also what they do.
class RequestChatPartnerStatusCommand : public RequestPlayerStatusCommand {
public:
    void Execute() override;

private:
    Inject<ScreenModel> screens{this};
};

// For ChatEvent::CHAT_MESSAGE_SEND.
class SendPrivateMessageCommand : public Command {
public:
    void Execute() override;

private:
    void End();
    void OnSilence();
    void TellWhyNot(const std::string& reason);
    Inject<ChatModel> chat{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<Questions> questions{this};
    Inject<World> world{this};
};

// What all messages from the server have in common: they are kept and counted, and can be heard.
class ReceiveChatCommand : public Command {
protected:
    // What the server says about the partner instead of a message, such as that he is away.
    std::string NoticeText(int type, const std::string& name, int gameId = 0) const;
    void Receive(ChatData message);

    Inject<ChatModel> chat{this};
    Inject<World> world{this};
};

// For ServerCommandTypes::PRIVATE_MESSAGE.
class ReceivedPrivateMessageCommand : public ReceiveChatCommand {
public:
    void Execute() override;
};

// For ServerCommandTypes::CLAN_CHAT. The user's own message comes back, too: he has it already.
class ClanChatMessageReceivedCommand : public ReceiveChatCommand {
public:
    void Execute() override;

private:
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
};

// For ChatEvent::UNKNOWN_CHAT_PARTNER: who is it that has written?
class RequestChatPartnerCommand : public Command {
public:
    void Execute() override;

private:
    void OnPlayer(const TypedArray& answer);

    Inject<ChatModel> chat{this};
    Inject<Questions> questions{this};
};

// For ChatEvent::CLEAR_UNREAD_CALLED.
class ChatClearUnreadCommand : public Command {
public:
    void Execute() override { chat->ClearUnread(Data<std::string>()); }

private:
    Inject<ChatModel> chat{this};
};

// The answer to ServerCommandTypes::REQUEST_USER; none when the service knows nobody of that uid.
std::optional<RequestedPlayer> ReadFoundPlayer(const TypedArray& answer);

} // namespace pino
