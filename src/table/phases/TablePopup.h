#pragma once
#include <map>

#include "core/popups/PopupMediator.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "game/commands/ShowEvent.h"
#include "game/table/GameModel.h"
#include "table/PauseEvents.h"

namespace pino {

class SeatPlayerView;

// Base of the dialogs of a game: in the table's own place for popups.
class TablePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    // Out of sight while the table is paused, when people may still chat.
    virtual void SetPaused(bool isPaused);
    // Somebody else has taken over a seat.
    void OnPlayerChanged(const CardPlayerPtr& player);

protected:
    // Who somebody is, in the template Player_Sign.
    void ShowPlayer(const CardPlayer& player);
    // The button of this name; its clicks go to a signal.
    Button& Connect(const char* name, Signal<>& signal);

    std::map<int, SeatPlayerView*> seats; // who is named here
};

// In the colour of its sign.
void ShowSignedNumber(SceneObject& label, int number, bool hasPlus = false);

void ShowRoundsLeft(SceneObject& label, int rounds);

// They end with their table, and do not even begin where there is none.
template <class View>
class TablePopupMediator : public PopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        for (const EnumValue event :
             {EnumValue(ServerEvent::RECONNECT), EnumValue(GameEvent::CLOSE), EnumValue(AppEvent::RESTARTED_AUTO_LOGIN),
              EnumValue(AppEvent::ENTERED_TOURNAMENT), EnumValue(AppEvent::ENTERED_LOBBY)})
            this->dispatcher->UpdateListener(toAdd, event, this, &TablePopupMediator::End);
        this->dispatcher->UpdateListener(toAdd, GameEvent::PLAYER_CHANGED, this->view, &View::OnPlayerChanged);
        if (toAdd && (!IsGameRoom(room->currentRoom) || room->isReconnecting || room->hasLeftTable)) End();
    }
    void End() { this->Object().Destroy(); }

private:
    Inject<RoomModel> room{this};
};

// What the player has opened by himself ends with the round: its result would stay behind it, or it would come back later.
template <class View>
class LookupPopupMediator : public TablePopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        TablePopupMediator<View>::UpdateListeners(toAdd);
        for (const EnumValue event : {ShowEvent::ROUND_RESULT, ShowEvent::GAME_RESULT})
            this->dispatcher->UpdateListener(toAdd, event, this, &LookupPopupMediator::End);
    }
};

// A dialog of the player's turn, which nothing but his answer ends, or the end of the game. During a pause it takes none, and
// leaves the table free: the pause ends in the table's menu.
template <class View>
class TurnPopupMediator : public TablePopupMediator<View> {
public:
    void OnInstantiate() override { this->isClosable = false; }
    void UpdateListeners(bool toAdd) override {
        TablePopupMediator<View>::UpdateListeners(toAdd);
        for (const EnumValue event : pauseEvents)
            this->dispatcher->UpdateListener(toAdd, event, this, &TurnPopupMediator::OnPauseChanged);
        this->dispatcher->UpdateListener(toAdd, ShowEvent::GAME_RESULT, this, &TurnPopupMediator::End);
    }

protected:
    // Whether the table takes no press meanwhile. During a pause it is free, and this counts after it.
    void SetBlocker(bool blocks) {
        (isPaused ? hadBlocker : this->hasBlocker) = blocks;
        this->dispatcher->Dispatch(PopupEvent::CHANGE);
    }

    Inject<GameModel> table{this};

private:
    void OnJoined() override {
        TablePopupMediator<View>::OnJoined();
        if (table->paused) OnPauseChanged(); // not before: it comes into sight when it joins the others
    }
    void OnPauseChanged() {
        if (table->paused == isPaused) return;
        isPaused = table->paused;
        this->view->SetPaused(isPaused);
        if (isPaused) hadBlocker = this->hasBlocker;
        this->hasBlocker = !isPaused && hadBlocker;
        const bool asks = !isPaused && !this->isClosable; // he may have answered before the break
        if (asks) this->dispatcher->template Dispatch<IPopup*>(PopupEvent::SHOW, this); // what he has read meanwhile makes room for it
        else this->dispatcher->Dispatch(PopupEvent::CHANGE);
    }
    bool isPaused = false, hadBlocker = false;
};

} // namespace pino
