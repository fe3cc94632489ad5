#include "social/tablechat/ChatHistory.h"

#include "connection/server/IServer.h"
#include "core/popups/BasePopupView.h"
#include "events/ChatEvent.h"
#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Graphic.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/SlidingPanel.h"

namespace pino {

namespace {
constexpr double slideTime = 0.3, shownTime = 9; // seconds
} // namespace

std::string TableMessageList::Words(const ChatData& message) const {
    return message.type == ChatMessageType::SYSTEM_MESSAGE ? message.message : message.senderName + ": " + message.message;
}

void TableMessageList::FillCell(SceneObject& cell, int index) {
    const ChatData& message = Message(index);
    Text& words = RequireChild(cell, "Text_Message").Require<Text>();
    if (message.type == ChatMessageType::SYSTEM_MESSAGE)
        return words.SetText(Markup("<color=#F9D950><i>") + message.message + Markup("</i></color>"));
    const bool isMine = message.type == ChatMessageType::CHAT_MESSAGE_ME;
    words.SetText(Markup(isMine ? "<color=#F7931E>" : "<color=#29ABE2>") + (message.senderName + ": ") + Markup("</color>") + message.message);
}

// --- The panel

void PublicChatHistoryView::Init(std::shared_ptr<std::vector<ChatData>> earlierMessages) {
    messages = std::move(earlierMessages);
    Object().GetInChildren<TableMessageList>()->Show(messages);
}

// It hides no more of the table than the words need, but cuts no message: a long one is still being read when a short one
// follows.
void PublicChatHistoryView::OnFrame() {
    if (messages->empty()) return;
    constexpr float frame = 8, padding = 2;
    auto& list = *Object().GetInChildren<RecyclingList>();
    const float words = list.Area().Content()->Size().y;
    const int first = list.CellAt(words - (Object().Parent()->Size().y - frame));
    if (first < 0) return; // the list does not know of them yet
    const float height = words - list.StartOf(first) + padding + frame;
    RectSettings place = Object().Rectangle();
    if (place.sizeDelta.y == height && words == shownWords) return; // a turned phone breaks the lines elsewhere
    shownWords = words;
    place.sizeDelta.y = height;
    Object().SetRectangle(place);
    list.Reload(1);
}

void PublicChatHistoryView::AddMessage(const ChatData& message) {
    messages->push_back(message);
    ShowChatHistory();
    Object().GetInChildren<TableMessageList>()->Update();
}

void PublicChatHistoryView::ShowChatHistory() {
    if (messages->empty()) return;
    shownWords = 0; // begins with the newest, also when the phone was turned meanwhile
    Object().Require<SlidingPanel>().Show(slideTime);
    StopRoutine(hiding);
    hiding = StartRoutine(HideLater());
}

Routine PublicChatHistoryView::HideLater() {
    co_await Seconds(slideTime);
    co_await Seconds(0, [this] { return !IsCovered(); });
    co_await Seconds(shownTime);
    HideChatHistory();
}

// He still reads the round's result or the score, and the others talk. What a dialog only dims can be read.
bool PublicChatHistoryView::IsCovered() const {
    const Rect area = Object().LocalRect();
    const Vec2 newest = GetWorld().System<Input>().PlaceOnScreen(Object(), {area.Center().x, area.y + 1});
    const auto hits = GetWorld().System<Drawing>().Hit(newest);
    return std::ranges::any_of(hits, [](const Graphic* graphic) { return graphic->Object().GetInParents<BasePopupView>(); });
}

void PublicChatHistoryView::HideChatHistory() { Object().Require<SlidingPanel>().Hide(slideTime); }

// --- Mediator

void PublicChatHistoryMediator::OnRegister() {
    talk->Enter(server->RoomName());
    view->Init(talk->messages);
}

void PublicChatHistoryMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ChatEvent::RECEIVED_PUBLIC_MESSAGE, view, &PublicChatHistoryView::AddMessage);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_FOCUS, view, &PublicChatHistoryView::ShowChatHistory);
    dispatcher->UpdateListener(toAdd, ChatEvent::OPEN_CLICK_CHAT, view, &PublicChatHistoryView::HideChatHistory);
}

} // namespace pino
