#pragma once
#include "ui/tooltips/Tooltips.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class IServer;
class KavrinUser;
class World;

// Who plays.
class UserBarView : public BaseView {};

class UserBarMediator : public BaseMediator<UserBarView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }

private:
    void Refresh();
    Inject<KavrinUser> user{this};
};

// How many chips he has.
class WalletView : public BaseView {};

class WalletMediator : public BaseMediator<WalletView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { Refresh(); }

private:
    void Refresh();
    Inject<KavrinUser> user{this};
};

// How well he plays, and how often he stays to the end.
class PlayerStatusView : public BaseView {};

class PlayerStatusMediator : public BaseMediator<PlayerStatusView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override;

private:
    void Refresh();
    Inject<KavrinUser> user{this};
};

// How long the premium time lasts.
class PremiumView : public BaseView {
public:
    void Init(const KavrinUser& aUser);
    void UpdatePremium();
    void OnShown() override;
    const KavrinUser* User() const { return user; }

private:
    Routine KeepCounting();
    const KavrinUser* user = nullptr;
};

class PremiumMediator : public BaseMediator<PremiumView> {
public:
    void OnRegister() override { view->Init(*user); }
    void UpdateListeners(bool toAdd) override;

private:
    Inject<KavrinUser> user{this};
};

// A tap on the premium time: who has some may buy more, all others learn what it brings.
class PremiumButtonCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// To the second, while the mouse rests on it: TemplateId::PREMIUM_TOOLTIP.
class PremiumTooltipView : public Component {
public:
    void Init(const KavrinUser& user) { StartRoutine(KeepCounting(&user)); }

private:
    Routine KeepCounting(const KavrinUser* user);
};

class PremiumTooltipCreatorView : public TooltipCreatorView {
public:
    void OnInstantiate() override;

protected:
    void Fill(SceneObject& made) override;
};

// How many people are there, and how many tables. Counted by the lobby's room on the server.
class RoomVariablesView : public BaseView {
public:
    void OnShown() override { OnFrame(); } // it is never seen empty or out of date
    void OnFrame() override;
    const IServer* server = nullptr;

private:
    std::pair<int, int> shown;
    RoutineHandle pause;
};

class RoomVariablesMediator : public BaseMediator<RoomVariablesView> {
public:
    void OnRegister() override {
        view->server = &*server;
        view->OnFrame();
    }

private:
    Inject<IServer> server{this};
};

} // namespace pino
