#pragma once
#include "core/popups/PopupMediator.h"
#include "core/screens/TransitionService.h"

namespace pino {

// A small sign over everything while the connection is poor.
class BadConnectionPopupView : public BaseView {
public:
    void OnInstantiate() override;
};

class BadConnectionPopupMediator : public BaseMediator<BadConnectionPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Remove();
};

// The game server cannot be reached: the only way on is the login.
class NoConnectionPopupView : public BasePopupView {
public:
    Signal<> onReconnectClicked;

    void OnInstantiate() override;
};

class NoConnectionPopupMediator : public PopupMediator<NoConnectionPopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override { transition->SetErrorMode(true); }
    void OnRemove() override { transition->SetErrorMode(false); }
    void UpdateListeners(bool toAdd) override;
    void Close() override { OnReconnect(); }

private:
    void OnReconnect();
    void Remove();
    Inject<TransitionService> transition{this};
};

} // namespace pino
