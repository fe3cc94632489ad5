#pragma once
#include "social/chat/MessageList.h"
#include "social/tablechat/TableTalk.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class IServer;

// One line for each message: who said it, and what.
class TableMessageList : public MessageList {
public:
    void FillCell(SceneObject& cell, int index) override;

private:
    TemplateId RowOf(const ChatData&) const override { return TemplateId::PUBLIC_CHAT_ITEM_OTHER; }
    std::string Words(const ChatData& message) const override;
};

// What was said at the table. It comes with each message and goes by itself. Beside a SlidingPanel.
class PublicChatHistoryView : public BaseView {
public:
    void Init(std::shared_ptr<std::vector<ChatData>> earlierMessages);
    void AddMessage(const ChatData& message);
    void ShowChatHistory();
    void HideChatHistory();
    void OnFrame() override;

private:
    Routine HideLater();
    bool IsCovered() const;

    std::shared_ptr<std::vector<ChatData>> messages = std::make_shared<std::vector<ChatData>>();
    RoutineHandle hiding;
    float shownWords = 0; // their height
};

class PublicChatHistoryMediator : public BaseMediator<PublicChatHistoryView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    Inject<IServer> server{this};
    Inject<TableTalk> talk{this};
};

} // namespace pino
