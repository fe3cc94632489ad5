#pragma once
#include "events/ScreenEvent.h"
#include "runtime/input/Button.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GamelistModel;
class PopupModel;
class ScreenModel;
struct RoomModel;

// What surrounds the lobby's screens. It goes when a table or a popup covers them.
class FrameView : public BaseView {};

class FrameMediator : public BaseMediator<FrameView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<ScreenModel> screens{this};
    Inject<PopupModel> popups{this};
};

// Leaves out what has no room on a phone that lies: the named objects, where this one is lower than that.
class HidesWhenLow : public Component {
public:
    float below = 0;
    std::string names; // with blanks between them
    void OnRectChanged() override;
};

// While the player waits at a table: how many are missing, and the way out.
class WaitingTableView : public BaseView {
public:
    void OnInstantiate() override;
    void Show(bool isWaiting, int players, int seats);
    std::string instead; // an object that is there only while he doesn't
    Signal<> onLeave;
};

class WaitingTableMediator : public BaseMediator<WaitingTableView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }
    void OnRemove() override { Follow(false); }

private:
    void Refresh();
    void Follow(bool toFollow);
    void OnHostAnswered();
    void OnEnteredLobby();
    void OnLeave();
    void OnMyEntryChanged();
    void OnSeatWanted();
    void OnLeaving();
    Inject<GamelistModel> model{this};
    Inject<RoomModel> rooms{this};
    bool isLeaving = false; // he waits no longer, whatever the server still tells
};

} // namespace pino
