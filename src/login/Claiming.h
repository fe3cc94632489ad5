#pragma once
#include "core/popups/DecisionPopup.h"
#include "login/LobbyPause.h"

namespace pino {

class CookieService;
class IServer;
class World;
enum class LoginType;
struct LoginData;
struct RoomModel;
struct WelcomeData;

// Who plays without an account can give it a mail address: then it outlasts the device.

// After the second login, in the lobby.
class CheckClaimSuggestionCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
    Inject<RoomModel> rooms{this};
};

class SaveProfilePopupView : public DecisionPopupView {
public:
    void OnInstantiate() override;
    void Init(int reward); // in chips
};

class SaveProfilePopupMediator : public DecisionPopupMediator<SaveProfilePopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;
    void OnOk() override;
    void OnCancel() override;
    void Close() override { view->OnClickCancel(); }

private:
    Inject<LoginData> loginData{this};
    Inject<WelcomeData> welcome{this};
};

class ClaimAnonymousMailCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class UseNewAccountCommand : public LobbyPauseCommand {
public:
    void Execute() override { RetainFor(LogIn(Data<LoginType>())); }

private:
    bool IsFree() const override; // nor is he at the slot machine, whose room he would lose, but not its screen
    Routine LogIn(LoginType type);
    Inject<CookieService> cookies{this};
    Inject<LoginData> loginData{this};
    Inject<IServer> server{this};
};

} // namespace pino
