#pragma once
#include "events/ScreenEvent.h"
#include "runtime/input/Button.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GamelistModel;
class PopupModel;
class ScreenModel;
class Toggle;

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

// A tab for each screen of the lobby that there is.
class LobbyFooterView : public BaseView {
public:
    void OnInstantiate() override;
    void SetScreen(AppScreen screen); // lights its tab
    Signal<AppScreen> onScreenButtonClicked;

private:
    std::vector<std::pair<AppScreen, Toggle*>> tabs;
};

class LobbyFooterMediator : public BaseMediator<LobbyFooterView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnScreenChanged(); }

private:
    void OnScreenChanged();
    void OnClicked(AppScreen screen) { dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, screen); }
    Inject<ScreenModel> screens{this};
};

// While the player waits at a table: how many are missing, and the way out.
class WaitingTableView : public BaseView {
public:
    void OnInstantiate() override;
    void Show(bool isWaiting, int players, int seats);
    Signal<> onLeave;
};

class WaitingTableMediator : public BaseMediator<WaitingTableView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }

private:
    void Refresh();
    void OnLeave();
    Inject<GamelistModel> model{this};
};

} // namespace pino
