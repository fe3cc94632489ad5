#pragma once
#include "core/screens/ScreenModel.h"
#include "login/LobbyPause.h"

namespace pino {

class IServer;
class PopupModel;
class TransitionService;
class World;
struct ClientSetup;
struct LoginData;
struct RoomModel;

// What a logout and a restart have in common.
class ToLoginCommand : public Command {
protected:
    void LeaveEverything();

    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
    Inject<IServer> server{this};
    Inject<LoginData> loginData{this};
};

// Back to the login: for ProfileEvent::LOGOUT, and for AppEvent::SWITCH_GAME, which logs in again without asking.
// Models that know the user forget him at AppEvent::RESTARTED.
class LogoutCommand : public ToLoginCommand {
public:
    void Execute() override;

private:
    Routine LogOut(bool toLogInAgain);
    void ClosePopups();

    Inject<class CookieService> cookies{this};
    Inject<class IFacebookService> facebook{this}; // or none
    Inject<HeldCommands> held{this};
    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

// For AppEvent::RESTART: logs in anew with the same account, but never out of a game: then after it. Where nobody is logged
// in there is none to restart with.
class RestartAppAutoLoginCommand : public ToLoginCommand {
public:
    void Execute() override;

private:
    Routine Restart();
    void CloseNewPages();
    Inject<PopupModel> popups{this};
};

// The same after a new name or picture, which others see from then on, and which may have taken long to arrive.
class RestartInPauseCommand : public LobbyPauseCommand {
public:
    void Execute() override { RetainFor(Restart()); }

protected:
    bool IsFree() const override;

private:
    Routine Restart();
    Inject<LoginData> loginData{this};
};

// ... at once, unless it costs the player his table, or his seat at one that has not begun.
class RestartIfFreeCommand : public RestartInPauseCommand {
    void Execute() override;
};

// For AppEvent::BACK_BUTTON and LOGO_BUTTON: one step back through popups and screens.
class BackButtonCommand : public Command {
public:
    void Execute() override;

private:
    void LeaveScreen();
    void AskToQuit();
    void Quit();

    Inject<ClientSetup> setup{this};
    Inject<PopupModel> popups{this};
    Inject<ScreenModel> screens{this};
    Inject<TransitionService> transition{this};
    Inject<World> world{this};
};

class QuitCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ClientSetup> setup{this};
};

// Tells that there is no connection; the answer leads back to the login.
class ConnectionErrorPopupCommand : public Command {
public:
    void Execute() override;

private:
    void OnConfirm();

    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

} // namespace pino
