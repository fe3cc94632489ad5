/*
 * Turns the buttons of the table's menu into events for the rest of the game. Each signal of the
 * view has a handler in the mediator, which goes on through Choose or Open. Both end the menu, but
 * Open may do so without sending its event, when a question is waiting.
 */
#pragma once
#include "core/popups/PopupModel.h"
#include "events/ChatEvent.h"
#include "events/LobbyButtonEvent.h"
#include "game/table/GameConfig.h"
#include "game/table/GameModel.h"
#include "table/phases/TablePopup.h"

namespace pino {

// What the player can do at the table besides playing.
class OptionsPopupView : public TablePopupView {
public:
    Signal<> onInfo, onHelp, onSettings, onChat, onPause, onContinue, onLeave;

    void OnInstantiate() override;
    void ShowPauses(bool isPaused, int pausesLeft);
};

class OptionsPopupMediator : public LookupPopupMediator<OptionsPopupView> {
public:
    void OnInstantiate() override { priority = PopupPriority::READING; }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    // Reads the model anew, so a pause by somebody else also swaps the buttons.
    void Refresh() { view->ShowPauses(table->paused, table->pausesLeft); }
    void Choose(EnumValue event);
    void Open(EnumValue popup);
    void OnInfo() { Open(GameEvent::INFO); }
    void OnHelp() { Open(GameEvent::HELP_RULE); }
    void OnSettings() { Open(LobbyButtonEvent::SETTINGS); }
    void OnChat() { Open(ChatEvent::CHAT_PARTNERS); }
    // Pausing, continuing and leaving go past the test in Open, so no waiting question swallows
    // them.
    void OnPause() { Choose(GameEvent::PAUSE); }
    void OnContinue() { Choose(GameEvent::CONTINUE); }
    void OnLeave() { Choose(GameEvent::LEAVE); }
    Inject<GameConfig> config{this};
    Inject<GameModel> table{this};
    Inject<PopupModel> popups{this};
};

} // namespace pino
