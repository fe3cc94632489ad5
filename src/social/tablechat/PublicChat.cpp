#include "social/tablechat/PublicChat.h"

#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ProfileEvent.h"
#include "events/SettingsEvent.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"
#include "social/chat/Unread.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {
constexpr int longestMessage = 100;
constexpr float besideDialog = 536; // in layout units, for the own seat, a dialog and the button to send
constexpr double patience = 5; // seconds, for a message that never comes back
} // namespace

void PublicChatView::OnInstantiate() {
    SceneObject& field = RequireChild(Object(), "InputField_Chat");
    input = &field.Require<InputField>();
    line = &field.Require<LayoutElement>();
    input->SetLimit(longestMessage);
    input->onSelected.AddListener(this, &PublicChatView::OnFocused);
    input->onEndEdit.AddListener(this, &PublicChatView::OnLeft);
    input->onSubmit.AddListener(this, &PublicChatView::Send); // also while a dialog is open
    input->onChanged.AddListener(this, [this] { ShowButtons(HasNews()); });
    input->onEdited.AddListener(this, [this] { onWrite.Dispatch(); });
    OnClick(*this, "Button_Send", &PublicChatView::Send);
    OnClick(*this, "Button_Click_Chat", [this] {
        TimeShown::Of(RequireChild(Object(), "Button_Click_Chat")).Restart(); // a second press does not close them again
        onOpenClickChat.Dispatch();
    });
    front = &Object().AddComponent<Canvas>();
    front->SetLayer(Layer::POPUP);
    front->SetEnabled(false);
}

void PublicChatView::UpdateListeners(bool toAdd) {
    GetWorld().System<Screen>().onResize.UpdateListener(toAdd, this, &PublicChatView::StayInReach);
}

void PublicChatView::Init(ChatSetting chatSetting) {
    setting = chatSetting;
    EndSending();
    input->Object().SetActive(setting == ChatSetting::ON);
    ShowButtons(setting == ChatSetting::ON && HasNews());
}

void PublicChatView::SetDraft(const std::string& text) { input->SetText(text); }
std::string PublicChatView::Draft() const { return input->GetText(); }
double PublicChatView::Now() const { return GetWorld().GetClock().FrameTime(); }
bool PublicChatView::HasNews() const { return HasWords(input->GetText()) && input->GetText() != refused; }

void PublicChatView::ShowButtons(bool isSendShown) {
    RequireChild(Object(), "Button_Send").SetActive(isSendShown);
    RequireChild(Object(), "Button_Click_Chat").SetActive(!isSendShown && setting != ChatSetting::OFF);
    StayInReach();
}

void PublicChatView::StayInReach() {
    const IPopup* blocker = popups->FindActiveBlocker();
    const IPopup* top = popups->Top();
    const bool isAskedForCards = top && top->isQuestion && !top->isClosable; // he has to reach all of its buttons
    const bool isWanted = blocker ? IsAtTable(blocker->Go()) : input->IsSelected() && !isAskedForCards;
    front->SetEnabled(isWanted && RequireChild(Object(), "Button_Send").IsActive());
    // Held sideways, a screen has its dialogs where the line would grow: it takes what they leave.
    const bool isBeside = top && !GetWorld().System<Screen>().IsPortrait();
    const float room = Object().Parent()->Size().x - (isBeside ? besideDialog : 0);
    line->SetPreferredWidth(input->IsSelected() ? std::max(room, 0.0f) : 0);
    front->SetOrder(blocker ? -1 : 1); // between blocker and dialogs; where nothing is blocked he sees all that he writes
}

void PublicChatView::OnPopupChange() {
    StayInReach();
    // A phone's keyboard would cover the buttons of the round's result.
    const bool isPhone = GetWorld().System<AppConfig>().IsMobileFlow();
    if (isPhone && input->IsSelected() && popups->HasActiveFullScreen()) GetWorld().System<Input>().Select(nullptr);
}

void PublicChatView::OnFocused() {
    refused.clear(); // or the press on the button would take the button away
    onCloseClickChat.Dispatch();
    ShowButtons(true);
    onFocus.Dispatch();
}

void PublicChatView::OnLeft() {
    ShowButtons(HasNews());
}

bool PublicChatView::OnKey(const KeyEvent& event) {
    auto& keys = GetWorld().System<Input>();
    if (event.Pressed(Key::ESCAPE) && input->IsSelected() && keys.IsReachable(input->Object()))
        return keys.Select(nullptr), true; // back to the cards, not away from them
    if (!event.Pressed(Key::RETURN) || !HasNews() || popups->Top()) return false;
    if (keys.Selected() && !input->IsSelected()) return false; // the card or button that he has gone on to
    Send();
    return true;
}

void PublicChatView::Send() {
    const std::string text = input->GetText();
    if (!HasWords(text)) return;
    if (!GetWorld().System<AppConfig>().IsMobileFlow()) input->Select();
    if (Now() < busyUntil) return;
    busyUntil = Now() + patience;
    onItsWay = text;
    onSend.Dispatch(text);
}

void PublicChatView::OfferPhrases() {
    refused = input->GetText();
    busyUntil = Now() + 0.1; // the key that sent it may still be on its way to others
    if (input->IsSelected()) GetWorld().System<Input>().Select(nullptr); // or he would find himself there again
    ShowButtons(false);
}

void PublicChatView::SetChatData(const ChatData& message) {
    if (message.type != ChatMessageType::CHAT_MESSAGE_ME) return;
    EndSending();
    const std::string text = input->GetText();
    if (text.starts_with(onItsWay)) input->SetText(text.substr(onItsWay.size())); // what was written meanwhile stays
    onItsWay.clear();
}

// --- Mediator

void PublicChatMediator::OnRegister() {
    talk->Enter(server->RoomName());
    view->SetDraft(talk->draft);
    ReadSetting();
}

void PublicChatMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ChatEvent::RECEIVED_PUBLIC_MESSAGE, view, &PublicChatView::SetChatData);
    dispatcher->UpdateListener(toAdd, SettingsEvent::UPDATE, this, &PublicChatMediator::ReadSetting);
    dispatcher->UpdateListener(toAdd, ProfileEvent::VERIFY, view, &PublicChatView::OfferPhrases);
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, view, &PublicChatView::OnPopupChange);
    for (const EnumValue event : {EnumValue(SettingsEvent::ACCEPT_TERMS_CHANGED), EnumValue(ProfileEvent::CHAT_FORBIDDEN),
                                  EnumValue(AppEvent::REQUEST_FAILED)}) // perhaps whether his address is confirmed
        dispatcher->UpdateListener(toAdd, event, view, &PublicChatView::EndSending);
    view->onWrite.UpdateListener(toAdd, this, &PublicChatMediator::CheckAccount);
    view->onSend.UpdateListener(toAdd, this, &PublicChatMediator::Send);
    view->onFocus.UpdateListener(toAdd, this, &PublicChatMediator::OnFocus);
    view->onOpenClickChat.UpdateListener(toAdd, this, &PublicChatMediator::OpenClickChat);
    view->onCloseClickChat.UpdateListener(toAdd, this, &PublicChatMediator::CloseClickChat);
}

// At the first letter, and not only once the whole line is written.
void PublicChatMediator::CheckAccount() {
    if (!loginData->LacksAccount()) return;
    view->SetDraft({});
    dispatcher->Dispatch(ProfileEvent::VERIFY, true);
}

void PublicChatMediator::Send(const std::string& text) { dispatcher->Dispatch(ChatEvent::SEND_PUBLIC_MESSAGE, text); }

void PublicChatMediator::OnFocus() { dispatcher->Dispatch(ChatEvent::CHAT_FOCUS); }
void PublicChatMediator::OpenClickChat() { dispatcher->Dispatch(ChatEvent::OPEN_CLICK_CHAT); }
void PublicChatMediator::CloseClickChat() { dispatcher->Dispatch(ChatEvent::CLOSE_CLICK_CHAT); }

} // namespace pino
