/*
 * Runs the panel of ready phrases: it fills the buttons, slides the panel in and out, and passes
 * on which phrase was chosen. A press hides the panel and goes out through onMessage, which the
 * mediator turns into SEND_CLICK_CHAT. The other way round, the mediator ties chat and popup
 * events straight to Show and Hide. Whatever closes the panel ends in Hide, and its visibility is
 * the state that the handlers go by. Phrase reads the same table for texts that arrive from
 * others.
 */
#include "social/tablechat/QuickChat.h"

#include "core/popups/PopupEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/text/Localisation.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/SlidingPanel.h"

namespace pino {

namespace {

constexpr double phrasesShownTime = 9; // seconds

// A new phrase needs a row here and a button of that name below the panel, for the press, the
// label and the hit test all go by this name.
constexpr struct {
    ClickChatMessage message;
    const char *button, *term;
} phrases[]{{ClickChatMessage::HELLO, "Button_Hello", "lang/chat/messages/hello"},
            {ClickChatMessage::WELL_PLAYED, "Button_Well_Played", "lang/chat/messages/well_played"},
            {ClickChatMessage::THANKS, "Button_Thanks", "lang/chat/messages/thanks"},
            {ClickChatMessage::IT_CANT_BE, "Button_It_Cant_Be", "lang/chat/messages/it_cant_be"},
            {ClickChatMessage::WOW, "Button_Wow", "lang/chat/messages/wow"},
            {ClickChatMessage::IM_SORRY, "Button_Im_Sorry", "lang/chat/messages/im_sorry"}};

} // namespace

std::string Phrase(ClickChatMessage message, const Localisation& texts) {
    // Searched by message and not used as an index, so a number from the server that fits no row
    // gives an empty text.
    const auto found = std::ranges::find(phrases, message, [](const auto& phrase) { return phrase.message; });
    return found == std::end(phrases) ? "" : texts.Translate(found->term);
}

void ClickChatView::OnInstantiate() {
    for (const auto& phrase : phrases)
        OnClick(*this, phrase.button, [this, message = phrase.message] {
            if (!Object().Require<SlidingPanel>().IsVisible()) return; // it is on its way out: said already
            Hide();
            onMessage.Dispatch(message);
        });
}

void ClickChatView::Show() {
    auto& panel = Object().Require<SlidingPanel>();
    if (panel.IsVisible()) return Hide();
    const auto& texts = GetWorld().System<Localisation>(); // the language may have changed since the last time
    for (const auto& phrase : phrases) SetLabelText(Object(), phrase.button, Phrase(phrase.message, texts));
    panel.Show(0.45, Ease::SPRING);
    // Hide leaves the countdown running, so an old one has to end here. Shown at 0, closed at 4
    // and shown again at 5 seconds, the panel would otherwise vanish at 9 instead of 14.
    StopRoutine(hiding);
    hiding = StartRoutine(HideLater());
}

void ClickChatView::Hide() { Object().Require<SlidingPanel>().Hide(0.3); }

Routine ClickChatView::HideLater() {
    co_await Seconds(phrasesShownTime);
    Hide();
}

// A press beside the phrases sends it away. The button that opens it does so by itself.
void ClickChatView::OnFrame() {
    if (Object().Require<SlidingPanel>().IsVisible() && GetWorld().System<Input>().WentDown(PointerButton::LEFT) && !IsPressOnButton()) Hide();
}

// The way back leads to the table first, not away from it.
bool ClickChatView::OnKey(const KeyEvent& event) {
    if (!event.Pressed(Key::ESCAPE) || !Object().Require<SlidingPanel>().IsVisible()) return false;
    Hide();
    return true;
}

// Both kinds of button must be spared by OnFrame. Hidden at the press, a phrase would be dropped
// by its own click handler, and the opening button would find the panel gone and show it again.
bool ClickChatView::IsPressOnButton() const {
    const auto isOn = [&](const SceneObject* button) { return button && GetWorld().System<Input>().WasPressOn(*button); };
    return isOn(GetWorld().Find("Button_Click_Chat")) ||
           std::ranges::any_of(phrases, [&](const auto& phrase) { return isOn(Object().FindDeepChild(phrase.button)); });
}

void ClickChatMediator::UpdateListeners(bool toAdd) {
    view->onMessage.UpdateListener(toAdd, this, &ClickChatMediator::Say);
    dispatcher->UpdateListener(toAdd, ChatEvent::OPEN_CLICK_CHAT, view, &ClickChatView::Show);
    dispatcher->UpdateListener(toAdd, ChatEvent::CLOSE_CLICK_CHAT, view, &ClickChatView::Hide);
    dispatcher->UpdateListener(toAdd, PopupEvent::SHOW, view, &ClickChatView::Hide); // it would lie half below the question
}

void ClickChatMediator::Say(ClickChatMessage message) { dispatcher->Dispatch(ChatEvent::SEND_CLICK_CHAT, message); }

} // namespace pino
