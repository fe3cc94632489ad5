#pragma once
#include "core/popups/PopupMediator.h"
#include "people/chat/ChatModel.h"

namespace pino {

class InputField;
class KavrinUser;
class MessageList;

// The window in which one writes to a player or a clan; TemplateId::POPUP_CHAT.
class ChatPopupView : public BasePopupView {
public:
    Signal<const ChatData&> onSendClicked;
    Signal<> onReturnClicked; // back to all who can be written to

    void Init(const ConversationPtr& newConversation, const std::string& ownName);
    std::string ChatId() const { return conversation ? conversation->chatId : ""; }
    void SetUnreadText(int count); // from others
    void OnMessageReceived();

    void OnInstantiate() override;
    void OnDestroyed() override;

private:
    void ShowPartnerStatus();
    void TakeDraft();
    void Send();
    void Return();

    ConversationPtr conversation;
    std::shared_ptr<PlayerStatus> status; // of a player
    std::string ownName;
    MessageList* list = nullptr;
    InputField* input = nullptr;
};

class ChatPopupMediator : public PopupMediator<ChatPopupView> {
public:
    void OnInstantiate() override { BecomePage(); }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void ShowUnread();
    void Send(const ChatData& message);
    void ShowPartners();
    void Reopen();
    void OnClans();

    Inject<ChatModel> chat{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
