#pragma once
#include "events/ChatEvent.h"
#include "runtime/input/Keys.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class Localisation;

// The phrases to choose from, at the table. Beside a SlidingPanel; a button for each below it, named after the phrase.
class ClickChatView : public BaseView, public IKeyHandler {
public:
    Signal<ClickChatMessage> onMessage;
    void Show(); // or hide, when it is there already
    void Hide();

    void OnInstantiate() override;
    void OnFrame() override;
    bool OnKey(const KeyEvent& event) override;

private:
    bool IsPressOnButton() const;
    Routine HideLater();
    RoutineHandle hiding;
};

class ClickChatMediator : public BaseMediator<ClickChatView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Say(ClickChatMessage message);
};

// How it is written in the player's language, perhaps in two lines. Empty for a number that is no phrase.
std::string Phrase(ClickChatMessage message, const Localisation& texts);

} // namespace pino
