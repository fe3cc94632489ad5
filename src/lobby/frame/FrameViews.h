#pragma once
#include "runtime/input/Button.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class GamelistModel;
class KavrinUser;
class Text;

// Who plays, with how many chips.
class UserBarView : public BaseView {
public:
    void Show(const std::string& name, int chips);
};

class UserBarMediator : public BaseMediator<UserBarView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }

private:
    void Refresh();
    Inject<KavrinUser> user{this};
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
