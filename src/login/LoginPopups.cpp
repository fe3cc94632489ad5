/*
 * Runs the login form and the questions put to newcomers and to those who might use the social
 * network. LoginPopupMediator reads the stored credentials and the last attempt, fills the view
 * through ShowAccount and Init, and turns the view's signals into login events. The view never
 * gets the stored password itself: it shows asterisks and reports that the kept one is meant. Each
 * time the form is shown, onReturned makes the mediator look up the account again. The two
 * decision popups only choose which event comes next.
 */
#include "login/LoginPopups.h"

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/Device.h"
#include "connection/user/LoginData.h"
#include "core/config/ClientSetup.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "runtime/input/Input.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/LayoutElement.h"
#include "ui/DialogFitter.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/MailField.h"

namespace pino {

namespace {

// Only a sign that a password is stored. As it fills the field, LogIn does not take the password
// for missing, and while isPasswordEdited is false these asterisks are not sent.
constexpr const char* hiddenPassword = "*************";

} // namespace

// An empty term means that there is nothing to warn of, and the label is hidden.
void ShowSecretsWarning(SceneObject& popup, const CookieService& cookies) {
    const std::string term = cookies.SecretsWarning();
    RequireChild(popup, "Text_Warning").SetActive(!term.empty());
    if (!term.empty()) SetLabelTerm(popup, "Text_Warning", term);
}

// --- Login

void LoginPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    mail = &RequireChild(Object(), "InputField_Mail").Require<InputField>();
    password = &RequireChild(Object(), "InputField_Password").Require<InputField>();
    autoLogin = &RequireChild(Object(), "Button_Checkbox_Autologin").Require<Toggle>();
    password->onChanged.AddListener(this, &LoginPopupView::OnPasswordChanged);
    password->onSelected.AddListener(this, &LoginPopupView::ForgetKeptPassword);
    password->onEndEdit.AddListener(this, &LoginPopupView::OnPasswordLeft);
    mail->onChanged.AddListener(this, &LoginPopupView::ForgetKeptPassword); // it belongs to the kept address
    mail->onChanged.AddListener(this, &LoginPopupView::ShowWay);
    login = &RequireChild(Object(), "Button_Login").Require<KavrinButton>();
    login->onClick.AddListener(this, &LoginPopupView::LogIn);
    anonymous = &RequireChild(Object(), "Button_Anonymous_Login").Require<KavrinButton>();
    anonymous->onClick.AddListener(this, &LoginPopupView::LogInAnonymously);
    facebook = &RequireChild(Object(), "Button_Facebook").Require<KavrinButton>();
    facebook->onLinkClick.AddListener(this, &LoginPopupView::LogInToFacebook);
    OnClick(*this, "Button_Register", onRegister);
    OnClick(*this, "Button_Lost_Password", [this] { onLostPassword.Dispatch(ReadAddress(*mail)); });
    SetPopupParent(Object(), PopupContainer::LOGIN); // which shows it
}

// The cards take what is left below the title, which phones that lie have beside the form.
void LoginPopupView::FitSelf() {
    // `room` is the parent's height less the margin above and below and the form's wish. With a
    // parent of 400 and a form of 200, the usual margin leaves 400 - 156 - 200 = 44, which the
    // cards get. On a low screen it is 400 - 20 - 200 = 180, cut to 62. Below 28 they get no
    // height at all rather than a useless strip.
    constexpr float titleEnd = 78, edge = 10, whole = 62, least = 28;
    const SceneObject& form = RequireChild(Object(), "Form");
    const float above = Object().GetInParents<CanvasScaler>()->IsLow() ? edge : titleEnd;
    const float room = Object().Parent()->Size().y - 2 * above - HeightWishOf(form, Object().Size().x).preferred;
    RequireChild(Object(), "Cards").Require<LayoutElement>().SetPreferredHeight(room < least ? 0 : std::min(whole, room));
}

void LoginPopupView::OnShown() {
    // Lets the guest's button work again, for instance after a failed attempt; until the next
    // showing LogInAnonymously lets one click through.
    isAnonymousChosen = false;
    // Before ShowWay, because the mediator may fill in an address in answer, and ShowWay looks at
    // whether that field is empty.
    onReturned.Dispatch();
    ShowWay();
}

// Golden is what leads the player on: the social network where he has his account, or a guest's game, until he fills in the form.
// Return sends the form in any case.
void LoginPopupView::ShowWay() {
    // The first match wins: a written address, then the social network, then the guest's game.
    // With an empty form and neither of those, the login button is golden after all.
    const KavrinButton* way = !mail->IsEmpty() ? login : isOfFacebook ? facebook : isWithoutAccount ? anonymous : login;
    for (KavrinButton* button : {login, anonymous, facebook}) button->ShowStyle(button == way ? "primary" : "");
}

void LoginPopupView::ShowAccount(const std::string& address, bool hasPassword) {
    // Whoever comes back from another form goes on with what he has typed, unless he has made an account there or heard of one.
    const bool isTyped = mail->GetText() != address || (isPasswordEdited && !password->IsEmpty());
    // The exchange stands first so that shownMail is updated on each call, even when the typed
    // text is kept. Otherwise the same address would count as news again next time.
    const bool isNews = std::exchange(shownMail, address) != address && (hasPassword || mail->GetText() != address);
    if (isTyped && !isNews) return;
    // The address goes in before the password, since a change of address clears a kept password.
    // The flag follows the texts, because OnPasswordChanged would set it to true if SetText raises
    // onChanged.
    mail->SetText(address);
    password->SetText(hasPassword ? hiddenPassword : "");
    isPasswordEdited = !hasPassword;
    rememberedMail = hasPassword ? address : "";
}

void LoginPopupView::Init(const LoginPopupSetup& setup) {
    autoLogin->SetOnSilently(setup.autoLogin);
    // ShowWay reads this and isOfFacebook, so both are set before it is called.
    isWithoutAccount = setup.isGuest || setup.isNewcomer;
    isOfFacebook = setup.isOfFacebook;
    ShowWay();
    anonymous->Object().SetActive(setup.hasAnonymous);
    facebook->Object().SetActive(setup.hasFacebook);
    if (setup.isGuest) anonymous->SetTerm("lang/login/login_popup/anonymous_again");
    if (setup.hasFacebook || setup.hasAnonymous) return;
    // Beside the form would be the language alone.
    for (const char* name : {"Dropdown_Language", "Text_Warning"}) RequireChild(Object(), name).SetParent(&RequireChild(Object(), "Account"));
    // Reached only if neither the social network nor a guest's game is offered: the form then
    // stands alone and the dialog is made narrower.
    RequireChild(Object(), "Other_Ways").SetActive(false);
    Object().Require<DialogFitter>().SetWidth(250);
}

void LoginPopupView::OnPasswordChanged() {
    isPasswordEdited = true;
}

// Clears only the asterisks. A password that the player has typed himself survives a change of
// address or focus.
void LoginPopupView::ForgetKeptPassword() {
    if (!isPasswordEdited) password->SetText("");
}

// Whoever only came by, such as by the tab key, still has the stored one.
void LoginPopupView::OnPasswordLeft() {
    // The asterisks return only if the field was left empty and the address is still the one whose
    // password is stored. ShowAccount does not take this for typed text, as the address matches
    // and the password is empty.
    if (password->IsEmpty() && !rememberedMail.empty() && mail->GetText() == rememberedMail) ShowAccount(rememberedMail, true);
}

void LoginPopupView::LogIn() {
    // The address is looked at first. The first empty field gets the focus and nothing is sent.
    for (InputField* field : {mail, password}) // what is missing is asked for
        if (field->IsEmpty()) return GetWorld().System<Input>().Select(&field->Object());
    // With untouched asterisks the password goes out empty and cookiePassword is true, which tells
    // the receiver to take the stored one. Once edited, the typed text goes out instead. It is not
    // encrypted yet, as the flag says.
    onMailLogin.Dispatch({.username = ReadAddress(*mail),
                          .password = isPasswordEdited ? password->GetText() : "",
                          .encrypted = false,
                          .autoLogin = autoLogin->IsOn(),
                          .cookiePassword = !isPasswordEdited});
}

void LoginPopupView::LogInAnonymously() {
    // A second account would be made while the first is on its way.
    if (std::exchange(isAnonymousChosen, true)) return;
    onAnonymousLogin.Dispatch({.autoLogin = autoLogin->IsOn()});
}

void LoginPopupView::LogInToFacebook() {
    onFacebookLogin.Dispatch({.autoLogin = autoLogin->IsOn()});
}

void LoginPopupMediator::OnInstantiate() {
    isClosable = false;
    hasBlocker = false;
}

// Init comes first, so that this popup is filled before older ones are told to go. The event
// carries its own object, by which OnOtherPopup tells it from the others.
void LoginPopupMediator::OnRegister() {
    Init();
    dispatcher->Dispatch<SceneObject*>(LoginEvent::LOGIN_POPUP_CREATED, &Object());
}

void LoginPopupMediator::ShowKnownAccount() {
    const std::string stored = ReadCredential(*cookies, CookieType::USERNAME), &tried = loginData->triedMail;
    // Who plays without an account is not reminded of an old one, nor who has just tried another one.
    const bool isWanted = cookies->GetInt(CookieType::ANONYMOUS_LOGIN_COUNT) == 0 && (tried.empty() || tried == stored);
    const std::string password = ReadCredential(*cookies, CookieType::PASSWORD);
    // A stored password that equals the refused one is not offered again; the address then comes
    // with an empty password field.
    if (isWanted && !stored.empty()) view->ShowAccount(stored, !password.empty() && password != loginData->refused);
    else if (!tried.empty()) view->ShowAccount(tried, false);
}

// Runs once, from OnRegister. Later showings only repeat ShowKnownAccount, so the buttons and the
// automatic login stay as set here. The account is filled in first because view->Init calls
// ShowWay, which depends on the address.
void LoginPopupMediator::Init() {
    ShowKnownAccount();
    LoginPopupSetup setup;
    // Whoever has only said that he has an account stays logged in, too, unless he wants to log in each time.
    const bool isFirst = cookies->GetBool(CookieType::FIRST_LOGIN) && cookies->GetString(CookieType::AUTO_LOGIN).empty();
    setup.autoLogin = isFirst || cookies->GetInt(CookieType::LOGIN_TYPE) != int(AutoLoginType::MANUAL) || cookies->GetBool(CookieType::AUTO_LOGIN);
    const bool wasGuest = !ReadCredential(*cookies, CookieType::ANONYMOUS_USERNAME).empty();
    // A guest whose stored password was refused no longer counts as one to go on with, so the
    // button does not say "again". It is still offered, as hasAnonymous asks only for a stored
    // guest name.
    setup.isGuest = wasGuest && ReadCredential(*cookies, CookieType::ANONYMOUS_PASSWORD) != loginData->refused;
    setup.isNewcomer = cookies->GetInt(CookieType::LOGIN_TYPE) == int(AutoLoginType::FIRST_TIME);
    setup.hasAnonymous = wasGuest || cookies->GetBool(CookieType::FIRST_LOGIN) || setup.isNewcomer;
    // Either the service exists or the application was launched with a session ID; OnFacebookLogin
    // tells the two apart.
    setup.hasFacebook = facebook || !client->launch.sessionId.empty();
    setup.isOfFacebook = setup.hasFacebook && (loginData->hasFacebookAccount || loginData->loginType == LoginType::FACEBOOK);
    view->Init(setup);
    ShowSecretsWarning(Object(), *cookies);
}

void LoginPopupMediator::UpdateListeners(bool toAdd) {
    view->onMailLogin.UpdateListener(toAdd, this, &LoginPopupMediator::OnMailLogin);
    view->onFacebookLogin.UpdateListener(toAdd, this, &LoginPopupMediator::OnFacebookLogin);
    view->onAnonymousLogin.UpdateListener(toAdd, this, &LoginPopupMediator::OnAnonymousLogin);
    view->onRegister.UpdateListener(toAdd, this, &LoginPopupMediator::OnRegisterClicked);
    view->onLostPassword.UpdateListener(toAdd, this, &LoginPopupMediator::OnLostPassword);
    view->onReturned.UpdateListener(toAdd, this, &LoginPopupMediator::ShowKnownAccount);
    dispatcher->UpdateListener(toAdd, LoginEvent::LOGIN_POPUP_CREATED, this,
                               &LoginPopupMediator::OnOtherPopup);
    dispatcher->UpdateListener(toAdd, LoginEvent::LOGIN_SUCCESS, this, &LoginPopupMediator::Remove);
}

void LoginPopupMediator::OnMailLogin(LoginEventData data) {
    dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, data);
}
void LoginPopupMediator::OnFacebookLogin(LoginEventData data) {
    // A session given at launch has an event of its own, which carries no data, so the choice of
    // automatic login is not passed on here.
    if (!client->launch.sessionId.empty()) return dispatcher->Dispatch(LoginEvent::FACEBOOK_CANVAS_LOGIN);
    dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, data);
}
void LoginPopupMediator::OnAnonymousLogin(LoginEventData data) {
    dispatcher->Dispatch(LoginEvent::ANONYMOUS_CHECK, data);
}
void LoginPopupMediator::OnRegisterClicked() {
    dispatcher->Dispatch(LoginEvent::REGISTER_POPUP_CALLED);
}
void LoginPopupMediator::OnLostPassword(std::string writtenMail) {
    dispatcher->Dispatch(LoginEvent::FORGOT_PASSWORD_POPUP_CALLED, writtenMail);
}

void LoginPopupMediator::OnOtherPopup(SceneObject* popup) {
    // The sender hears its own event as well and must stay; every other login popup goes, so that
    // just the newest is left.
    if (popup != &Object()) Remove();
}

void LoginPopupMediator::Remove() {
    Object().Destroy();
}

// --- Newcomers

void AskForExistingProfilePopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOGIN);
}

void AskForExistingProfilePopupMediator::OnOk() {
    // Stored before the login popup opens, because its Init reads the login type: with MANUAL the
    // player no longer counts as a newcomer there.
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    Object().Destroy();
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP);
}

// Closing the popup leads here as well, through Close, so it counts as having no account and
// starts the registration of a guest.
void AskForExistingProfilePopupMediator::OnCancel() {
    Object().Destroy();
    dispatcher->Dispatch(LoginEvent::ANONYMOUS_REGISTER);
}

// --- The social network

void AskForFacebookLoginPopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
}

// Remembered when the question is asked, since the connection may change before the answer, and
// both answers depend on where the player came from.
void AskForFacebookLoginPopupMediator::OnRegister() { wasConnected = server->IsConnected(); }

void AskForFacebookLoginPopupMediator::OnOk() {
    Object().Destroy();
    // With a connection there is a session to leave, so the whole application restarts into the
    // social network's login. Without one the login can start directly, with default data.
    if (wasConnected)
        dispatcher->Dispatch(AppEvent::RESTARTED_AUTO_LOGIN_FB);
    else
        dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, LoginEventData{});
}

void AskForFacebookLoginPopupMediator::OnCancel() {
    Object().Destroy();
    // Whoever was connected just keeps his session. Without a connection there is nothing to go
    // back to, so a guest's account is registered.
    if (!wasConnected) dispatcher->Dispatch(LoginEvent::ANONYMOUS_REGISTER);
}

} // namespace pino
