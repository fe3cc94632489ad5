/*
 * Logs in with a mail address in two requests: the first fetches the salt of the address, the
 * second sends the address with the hashed password and receives the session. Between them the
 * hash has to be in LoginData, since MailLoginCommand reads mail and password from there and not
 * from the event. Cookies are given the credentials only after the session has arrived. Failures
 * switch the next start to a manual login and go back to the form, unless the server is still
 * connected.
 */
#include "login/MailLogin.h"

#include "base/Json.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/Device.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "events/LoginEvent.h"
#include "login/LoginRequests.h"
#include "profile/AccountRequests.h"

namespace pino {

LoginEventData StoredMailLogin(const CookieService& cookies) {
    return {.username = ReadCredential(cookies, CookieType::USERNAME),
            .password = ReadCredential(cookies, CookieType::PASSWORD),
            .autoLogin = true};
}

// --- Salt

void SaltRequestCommand::Execute() {
    Retain(Until::CONNECTION); // a logout ends it
    loginData->triedMail = Data<LoginEventData>().username;
    // AutoLoginCommand reads this choice back when it repeats the login after a restart.
    cookies->SetBool(CookieType::AUTO_LOGIN, Data<LoginEventData>().autoLogin);
    Send(SaltRequestParameters{.mail = loginData->triedMail, .secret = setup->clientSecret});
}

void SaltRequestCommand::OnComplete(const Json& answer) {
    // A missing key is a broken answer, while an empty salt is let through.
    if (!answer.contains("salt")) return RejectAnswer();
    loginData->salt = ReadText(answer, "salt"); // perhaps none for an address without an account: the login tells him
    dispatcher->Dispatch(LoginEvent::SALT_REQUEST_COMPLETE);
    Release();
}

void SaltRequestCommand::OnError(int) {
    dispatcher->Dispatch(LoginEvent::SALT_REQUEST_ERROR);
    if (server->IsConnected()) return Fail(); // his account has just got its address: he goes on as he was
    // Set before the popup is asked for, so that neither it nor the next start sends the stored
    // login again.
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, false);
    Fail();
}

// --- Session

void MailLoginCommand::Execute() {
    Retain(Until::CONNECTION); // a logout ends it
    Send(SendSaltParameters{.mail = loginData->mail,
                            .pw = loginData->password,
                            .client = std::string(ClientCode(config->client)),
                            .secret = setup->clientSecret},
         NewAddress().empty() ? BackendErrors::SHOWN : BackendErrors::SHOWN_UNLESS_REFUSED);
}

// With "old" stored, "new" asked for and "old" in use, this gives "new". Once the login is tried
// with "new", the address in use differs from the stored one and the result is empty, so there is
// no third try.
std::string MailLoginCommand::NewAddress() const {
    const std::string asked = ReadCredential(*cookies, CookieType::NEW_USERNAME);
    return loginData->mail == cookies->GetString(CookieType::USERNAME) && asked != loginData->mail ? asked : "";
}

void MailLoginCommand::OnComplete(const Json& answer) {
    const std::string session = ReadText(answer, "sessionId");
    if (session.empty()) return RejectAnswer();
    loginData->session = session;
    loginData->firstGameLogin = ReadInt(answer, "firstGameLogin") == 1;
    loginData->loginType = LoginType::MAIL;
    loginData->refused.clear();
    cookies->SetString(CookieType::USERNAME, loginData->mail);
    // The login has settled which address is valid, so the pending change is dropped. Otherwise a
    // later refusal would try that address.
    cookies->SetString(CookieType::NEW_USERNAME, "");
    cookies->SetString(CookieType::PASSWORD, loginData->password);
    if (Data<LoginEventData>().autoLogin) cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MAIL));
    cookies->SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0);
    Release();
    dispatcher->Dispatch(LoginEvent::STANDALONE_REQUEST_COMPLETE);
}

void MailLoginCommand::OnError(int errorCode) {
    // The stored address was refused and a change is pending: the same login is sent again with
    // the new address. Only the username is replaced; the password and autoLogin go along as they
    // were.
    if (const std::string address = NewAddress(); errorCode == int(BackendErrorType::ERROR_LOGIN_FAILED) && !address.empty()) {
        Fail();
        auto login = Data<LoginEventData>();
        login.username = address;
        return dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, login);
    }
    backend->Log("Login Failure, Mail Login Error " + std::to_string(errorCode), BackendLogType::WARNING);
    Fail();
    if (server->IsConnected()) return; // as above
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    const bool isWrong = errorCode == int(BackendErrorType::ERROR_LOGIN_FAILED);
    const bool isKept = loginData->password == cookies->GetString(CookieType::PASSWORD); // else he has mistyped it
    if (isWrong && isKept) loginData->refused = loginData->password;
    // True makes LoginPopupCommand build a new form, but with the type now MANUAL it sends no
    // login, so a refusal cannot go round in circles. False leaves an open form as it is.
    dispatcher->Dispatch(LoginEvent::LOGIN_POPUP, isWrong); // then a new form, without the refused password
}

} // namespace pino
