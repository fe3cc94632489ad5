/*
 * Decides whether a login starts by itself and prepares the ones that do start. LoginCheckCommand
 * chooses between the launch's own session, the question to newcomers and the login form;
 * LoginPopupCommand opens that form and may send the stored login; AutoLoginCommand repeats the
 * login of the account in use. The commands hand over to each other by dispatched events, whose
 * bool says whether to log in. The later commands work on a login event: they track it, show the
 * connecting popup and put the credentials into LoginData, where the requests read them.
 */
#include "login/LoginStart.h"

#include "base/Crypto.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/Device.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/config/ClientSetup.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/ConnectingPopup.h"
#include "login/MailLogin.h"
#include "ui/Labels.h"

namespace pino {

// --- Whether the client logs in by itself

void LoginCheckCommand::Execute() {
    // Without a bool in the event this stays null and counts as no, unless the event is
    // VERSION_CHECKED. LoginPopupCommand takes a missing bool as yes.
    const bool* wanted = FindData<bool>();
    const bool toLogIn = TriggeringEvent().Key() == ServerEvent::VERSION_CHECKED || (wanted && *wanted);
    // When no login is wanted, the launch's session is passed over, or it would log the player
    // straight in again.
    if (toLogIn && !setup->launch.sessionId.empty()) return dispatcher->Dispatch(LoginEvent::FACEBOOK_CANVAS_LOGIN);
    // On every device: whoever has no account yet can play at once.
    const bool isNewcomer = cookies->GetBool(CookieType::FIRST_LOGIN) &&
                            cookies->GetInt(CookieType::LOGIN_TYPE) == int(AutoLoginType::FIRST_TIME);
    if (isNewcomer) {
        Library::Instantiate(TemplateId::POPUP_ASK_FOR_PROFILE, *world);
        return;
    }
    StartRoutine(OpenLogin(toLogIn));
}

Routine LoginCheckCommand::OpenLogin(bool toLogIn) {
    // The popup is opened only after the current frame. The flag is a parameter by value, so the
    // coroutine keeps its own copy across the wait.
    co_await EndOfFrame();
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, toLogIn);
}

void LoginPopupCommand::Execute() {
    const bool* wanted = FindData<bool>();
    const bool toLogIn = !wanted || *wanted;
    if (!toLogIn && world->Find("POPUP_LOGIN")) return; // the open form still has what he has typed
    Library::Instantiate(TemplateId::POPUP_LOGIN, *world);
    if (toLogIn) LogIn();
}

void LoginPopupCommand::LogIn() {
    // What is missing the player types himself.
    const auto logIn = [this](LoginEvent how, const LoginEventData& stored) {
        if (!stored.username.empty() && !stored.password.empty()) dispatcher->Dispatch(how, stored);
    };
    // StoreLoginDataCommand and the requests write this cookie. MANUAL has no case of its own and
    // ends in the default, which is how a failed login is kept from being repeated.
    switch (AutoLoginType(cookies->GetInt(CookieType::LOGIN_TYPE))) {
        case AutoLoginType::MAIL:
            return logIn(LoginEvent::MAIL_LOGIN, StoredMailLogin(*cookies));
        case AutoLoginType::ANONYMOUS:
            return logIn(LoginEvent::ANONYMOUS_LOGIN, {.username = ReadCredential(*cookies, CookieType::ANONYMOUS_USERNAME),
                                                       .password = ReadCredential(*cookies, CookieType::ANONYMOUS_PASSWORD),
                                                       .autoLogin = true});
        // Nothing is stored here that could be checked first, so this goes out without the test
        // for a username and password.
        case AutoLoginType::FACEBOOK:
            return dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, LoginEventData{.autoLogin = true});
        default: // the player chooses; also for logins that only other apps on this device offer
            return;
    }
}

void AutoLoginCommand::Execute() {
    // A copy, because autoLogin is replaced below while the event's own data stays as it was.
    auto data = Data<LoginEventData>();
    // The player has not asked for this login: what he chose for the next start still holds.
    data.autoLogin = cookies->GetBool(CookieType::AUTO_LOGIN);
    switch (loginData->loginType) {
        case LoginType::MAIL:
            return dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, data);
        case LoginType::ANONYMOUS:
            return dispatcher->Dispatch(LoginEvent::ANONYMOUS_LOGIN, data);
        case LoginType::FACEBOOK:
            if (!setup->launch.sessionId.empty()) return dispatcher->Dispatch(LoginEvent::FACEBOOK_CANVAS_LOGIN);
            return dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, data);
        // The form is opened with false, so no stored login is sent from it.
        case LoginType::APPLE:
            return dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, false);
    }
}

// --- How every login begins

namespace {

// Any event other than the two named counts as a mail login, so a new kind of login needs its own
// line here.
AutoLoginType TypeOf(EnumValue event) {
    if (event == LoginEvent::ANONYMOUS_LOGIN) return AutoLoginType::ANONYMOUS;
    if (event == LoginEvent::FACEBOOK_LOGIN) return AutoLoginType::FACEBOOK;
    return AutoLoginType::MAIL;
}

} // namespace

void LoginTrackingCommand::Execute() {
    // Indexed by the number of the AutoLoginType, so the order must follow that enum.
    const char* const names[] = {"FIRST_TIME", "MANUAL", "MAIL", "FACEBOOK", "ANONYMOUS"};
    analytics->Track(AnalyticsEventType::LOGIN_START,
                     {{TrackingGenericParameter::METHOD, names[int(TypeOf(TriggeringEvent().Key()))]}});
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_LOGIN_INIT);
}

void CreateConnectingPopupCommand::Execute() {
    // An open popup is used again instead of laying a second one over it; isClaim is therefore set
    // anew each time, to false when the event carries no login data.
    SceneObject* open = world->Find("POPUP_CONNECTING");
    auto& popup = open ? open->Require<ConnectingPopupView>() : Library::Make<ConnectingPopupView>(TemplateId::POPUP_CONNECTING, *world);
    const auto* login = FindData<LoginEventData>();
    popup.isClaim = login && login->claimAnon;
    if (TriggeringEvent().Key() == ServerEvent::RECONNECT) SetLabelTerm(popup.Object(), "Text_Message", "lang/login/connecting_again");
    RetainFor(WaitForFrame());
}

Routine CreateConnectingPopupCommand::WaitForFrame() {
    co_await EndOfFrame();
}

void StoreLoginDataCommand::Execute() {
    const auto& data = Data<LoginEventData>();
    const AutoLoginType type = TypeOf(TriggeringEvent().Key());
    // There are three sources: the cookie, which holds a hash already, a password marked as
    // encrypted, taken as it is, and a typed one, hashed here. Typed "abc" with the salt "XY"
    // becomes the hash of "abcXY", so the salt must have arrived before.
    if (data.cookiePassword)
        loginData->password = cookies->GetString(CookieType::PASSWORD);
    else
        loginData->password = data.encrypted ? data.password : Sha256(data.password + loginData->salt);
    if (type != AutoLoginType::FACEBOOK) loginData->mail = data.username;
    // Until an address is accepted the stored account may be somebody else's.
    const bool isForLater = data.autoLogin && type == AutoLoginType::MAIL;
    // With autoLogin an anonymous login stores ANONYMOUS at once, while a mail login leaves the
    // cookie alone until MailLoginCommand::OnComplete() sets it. Without autoLogin each kind
    // stores MANUAL.
    if (!isForLater) cookies->SetInt(CookieType::LOGIN_TYPE, int(data.autoLogin ? type : AutoLoginType::MANUAL));
}

} // namespace pino
