#pragma once
#include "people/chat/ChatModel.h"
#include "profile/Settings.h"
#include "runtime/input/Keys.h"
#include "social/tablechat/TableTalk.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Canvas;
class IServer;
class InputField;
class LayoutElement;
class PopupModel;
struct LoginData;

// The line in which one writes to the table, and the button for the phrases. While somebody writes it takes all the room
// that there is.
class PublicChatView : public BaseView, public IKeyHandler {
public:
    Signal<const std::string&> onSend;
    Signal<> onWrite, onFocus, onOpenClickChat, onCloseClickChat;

    void Init(ChatSetting chatSetting);
    void SetDraft(const std::string& text);
    std::string Draft() const;
    void SetChatData(const ChatData& message); // what the own message becomes once everybody has it
    void EndSending() { busyUntil = 0; }
    void OfferPhrases(); // to those who may not write
    void OnPopupChange();

    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    bool OnKey(const KeyEvent& event) override;

private:
    void OnFocused();
    void OnLeft();
    bool HasNews() const;
    void ShowButtons(bool isSendShown);
    // A question about the cards does not keep him from sending what he was writing when it came.
    void StayInReach();
    void Send();
    double Now() const;

    Inject<PopupModel> popups{this};
    ChatSetting setting = ChatSetting::OFF;
    InputField* input = nullptr;
    LayoutElement* line = nullptr;
    Canvas* front = nullptr;
    double busyUntil = 0; // with a message; whatever has become of it, then the next one may go out
    std::string onItsWay; // what everybody will read in a moment
    std::string refused; // stays to be read, but has no golden button until he comes back to it
};

class PublicChatMediator : public BaseMediator<PublicChatView> {
public:
    void OnRegister() override;
    void OnRemove() override { talk->draft = view->Draft(); }
    void UpdateListeners(bool toAdd) override;

private:
    void ReadSetting() { view->Init(settings->Chat()); }
    void CheckAccount();
    void Send(const std::string& text);
    void OnFocus();
    void OpenClickChat();
    void CloseClickChat();
    Inject<IServer> server{this};
    Inject<LoginData> loginData{this};
    Inject<Settings> settings{this};
    Inject<TableTalk> talk{this};
};

} // namespace pino
