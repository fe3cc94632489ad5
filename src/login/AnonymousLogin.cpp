/*
 * Lets a player in without a registration of his own. CheckAnonymousCommand looks for stored
 * credentials and passes on to the login or to the making of a new account, which on success
 * passes on to the login as well. The commands hand over by LoginEvent, and the cookies keep the
 * credentials from one start to the next. A successful login puts the session into LoginData and
 * reports the request as complete.
 */
#include "login/AnonymousLogin.h"

#include "base/Crypto.h"
#include "base/Json.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/Device.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/LoginEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/ConnectingPopup.h"
#include "login/LoginRequests.h"
#include "runtime/text/Localisation.h"

namespace pino {

void CheckAnonymousCommand::Execute() {
    LoginEventData data = Data<LoginEventData>();
    data.username = ReadCredential(*cookies, CookieType::ANONYMOUS_USERNAME);
    data.password = ReadCredential(*cookies, CookieType::ANONYMOUS_PASSWORD);
    cookies->SetBool(CookieType::AUTO_LOGIN, data.autoLogin);
    if (data.username.empty()) return Register();
    // With renews set, a refusal by the server leads to a new account instead of an error.
    if (!data.password.empty()) return data.renews = true, dispatcher->Dispatch(LoginEvent::ANONYMOUS_LOGIN, data);
    // A new account would take the place of the one that the keyring still opens.
    auto& question = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::NEGATIVE, "lang/generic/attention",
                                      "lang/login/login_popup/anonymous_locked");
    question.SetRisky();
    question.onConfirm.AddOnce(this, &CheckAnonymousCommand::Register);
}

void CheckAnonymousCommand::Register() { dispatcher->Dispatch(LoginEvent::ANONYMOUS_REGISTER); }

// --- A new account

void RegisterAnonymousCommand::Execute() {
    Retain(Until::CONNECTION); // a logout ends it
    // Kept in the member until the answer comes, because the server sends back only the uid and
    // the password has to be stored beside it.
    password = SecureRandom::Letters(20);
    Send(RegisterAnonymousParameters{.pw = password,
                                     .origin = config->Origin("-an"),
                                     .lang = localisation->Language(),
                                     .client = std::string(ClientCode(config->client)),
                                     .deviceInfo = DeviceInfo(*config),
                                     .deviceToken = DeviceToken(*cookies)});
}

void RegisterAnonymousCommand::OnComplete(const Json& answer) {
    const std::string uid = ReadText(answer, "uid");
    // Checked before any cookie is touched, so an answer without a uid leaves the stored account
    // as it was.
    if (uid.empty()) return RejectAnswer();
    analytics->Track(AnalyticsEventType::SIGN_UP_FINISH, {{TrackingGenericParameter::METHOD, "ANONYMOUS"}});
    // Has to come before the two lines below, which overwrite the name and password of the former
    // account.
    cookies->PutAnonymousAside();
    cookies->SetString(CookieType::ANONYMOUS_USERNAME, uid);
    cookies->SetString(CookieType::ANONYMOUS_PASSWORD, password);
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::ANONYMOUS));
    // renews is not set here: if the server refuses the account it has just made, the player gets
    // the error and no further account is registered.
    dispatcher->Dispatch(LoginEvent::ANONYMOUS_LOGIN,
                         LoginEventData{.username = uid, .password = password, .autoLogin = true});
    Release();
}

void RegisterAnonymousCommand::OnError(int) {
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, false); // the account that it was to replace is still the stored one
    Fail();
}

// --- Session

void AnonymousLoginCommand::Execute() {
    Retain(Until::CONNECTION); // a logout ends it
    const auto& data = Data<LoginEventData>();
    cookies->SetBool(CookieType::AUTO_LOGIN, data.autoLogin);
    Send(CreateAnonymousParameters{
             .uid = data.username, .pw = data.password, .client = std::string(ClientCode(config->client))},
         BackendErrors::SHOWN_UNLESS_REFUSED);
}

void AnonymousLoginCommand::OnComplete(const Json& answer) {
    const std::string session = ReadText(answer, "sessionId");
    // An answer without a session counts as a failure, and neither LoginData nor the counter
    // changes.
    if (session.empty()) return RejectAnswer();
    loginData->session = session;
    loginData->loginType = LoginType::ANONYMOUS;
    cookies->SetInt(CookieType::ANONYMOUS_LOGIN_COUNT,
                    cookies->GetInt(CookieType::ANONYMOUS_LOGIN_COUNT) + 1);
    dispatcher->Dispatch(LoginEvent::STANDALONE_REQUEST_COMPLETE);
    Release();
}

void AnonymousLoginCommand::OnError(int errorCode) {
    if (errorCode == int(BackendErrorType::ERROR_LOGIN_FAILED)) {
        // The stored account is unknown to the server, so a new one is asked for. This returns
        // before the login type is reset and before any popup appears.
        if (Data<LoginEventData>().renews) {
            dispatcher->Dispatch(LoginEvent::ANONYMOUS_REGISTER);
            return Fail();
        }
        // Remembers the password that was turned down, then clears the connecting popup away so
        // that the error can be seen.
        loginData->refused = Data<LoginEventData>().password;
        CloseConnecting(*world);
        ShowError(*world, "lang/login/login_popup/anonymous_unknown");
    }
    // Reached after every error but the renewing one: the next start is not to repeat the
    // anonymous login by itself, and the player chooses in the login popup.
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP);
    Fail();
}

} // namespace pino
