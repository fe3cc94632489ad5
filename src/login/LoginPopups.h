#pragma once
#include "core/popups/DecisionPopup.h"
#include "core/popups/PopupMediator.h"
#include "events/LoginEvent.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

struct ClientSetup;
class CookieService;
class IFacebookService;
class InputField;
class KavrinButton;
class IServer;
class Toggle;
struct LoginData;

// Where a password is given: that this device does not keep it as it should.
void ShowSecretsWarning(SceneObject& popup, const CookieService& cookies);

// What the login's popup offers.
struct LoginPopupSetup {
    bool autoLogin = true;
    bool hasAnonymous = false, hasFacebook = false;
    bool isGuest = false;      // who goes on with his game here
    bool isNewcomer = false;   // who has said that he has no account
    bool isOfFacebook = false; // his last login was by the social network, or he has an account there
};

// The login: by mail and password, or without an account.
class LoginPopupView : public BasePopupView, public ILayoutController {
public:
    Signal<LoginEventData> onMailLogin, onFacebookLogin, onAnonymousLogin;
    Signal<> onRegister;
    Signal<std::string> onLostPassword; // the mail address written so far
    Signal<> onReturned;                // it is to be seen again, perhaps after a login that failed

    void OnInstantiate() override;
    void OnShown() override;
    void Init(const LoginPopupSetup& setup);
    void ShowAccount(const std::string& address, bool hasPassword); // a stored password is shown as asterisks
    void FitSelf() override;

private:
    void LogIn();
    void LogInAnonymously();
    void LogInToFacebook();
    void ShowWay();
    void OnPasswordChanged();
    void ForgetKeptPassword();
    void OnPasswordLeft();

    InputField *mail = nullptr, *password = nullptr;
    Toggle* autoLogin = nullptr;
    KavrinButton *login = nullptr, *anonymous = nullptr, *facebook = nullptr;
    std::string shownMail, rememberedMail; // the latter's password is stored
    bool isPasswordEdited = true, isAnonymousChosen = false, isWithoutAccount = false, isOfFacebook = false;
};

class LoginPopupMediator : public PopupMediator<LoginPopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Init();
    void ShowKnownAccount();
    void OnMailLogin(LoginEventData data);
    void OnFacebookLogin(LoginEventData data);
    void OnAnonymousLogin(LoginEventData data);
    void OnRegisterClicked();
    void OnLostPassword(std::string writtenMail);
    void OnOtherPopup(SceneObject* popup);
    void Remove();

    Inject<CookieService> cookies{this};
    Inject<IFacebookService> facebook{this}; // or none
    Inject<LoginData> loginData{this};
    Inject<ClientSetup> client{this};
};

// Asked once on phones: does the player have an account already?
class AskForExistingProfilePopupView : public DecisionPopupView {
public:
    void OnInstantiate() override;
};

class AskForExistingProfilePopupMediator : public DecisionPopupMediator<AskForExistingProfilePopupView> {
public:
    // The first thing that a player sees: nothing of it is dimmed.
    void OnInstantiate() override { isClosable = hasBlocker = false; }
    void OnOk() override;
    void OnCancel() override;
    void Close() override { view->OnClickCancel(); }

private:
    Inject<CookieService> cookies{this};
};

// The social network's account instead of the one in use, or of none: TemplateId::POPUP_ASK_FOR_FACEBOOK_LOGIN.
class AskForFacebookLoginPopupView : public DecisionPopupView {
public:
    void OnInstantiate() override;
};

class AskForFacebookLoginPopupMediator : public DecisionPopupMediator<AskForFacebookLoginPopupView> {
public:
    void OnInstantiate() override { isClosable = false; }
    void OnRegister() override;
    void OnOk() override;
    void OnCancel() override;
    void Close() override { view->OnClickCancel(); }

private:
    Inject<IServer> server{this};
    bool wasConnected = false; // when it was asked
};

} // namespace pino
