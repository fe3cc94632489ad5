#include "login/Registration.h"

#include "base/Crypto.h"
#include "base/Json.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/Device.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/LoginEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/LoginRequests.h"
#include "login/MailLogin.h"
#include "login/RegisterPopups.h"
#include "profile/AccountRequests.h"
#include "runtime/text/Localisation.h"

namespace pino {

// --- Registration

void RegisterMailRequestCommand::Execute() {
    const auto& data = Data<RegisterData>();
    hash = Sha256(data.password + data.salt);
    if (data.claimAnon)
        Send(MailLoginClaimParameters{.mail = data.mail, .pw = hash, .salt = data.salt, .lang = localisation->Language()},
             BackendErrors::SHOWN_UNLESS_UNANSWERED);
    else
        Send(RegisterParameters{.mail = data.mail,
                                .pw = hash,
                                .salt = data.salt,
                                .origin = config->Origin(""),
                                .lang = localisation->Language(),
                                .client = std::string(ClientCode(config->client)),
                                .deviceInfo = DeviceInfo(*config),
                                .deviceToken = DeviceToken(*cookies)},
             BackendErrors::SHOWN_UNLESS_UNANSWERED);
}

void RegisterMailRequestCommand::OnComplete(const Json& answer) {
    const auto& data = Data<RegisterData>();
    // An address that is taken counts as done after a lost answer: but perhaps it was taken before.
    if (answer.contains("doneBefore")) return AskForSalt();
    if (loginData->salt == data.salt) return Release(); // pressed twice: the first press has heard it
    loginData->mail = data.mail, loginData->password = hash, loginData->salt = data.salt;
    loginData->triedMail.clear(); // the login offers the new account
    cookies->SetString(CookieType::USERNAME, data.mail);
    cookies->SetString(CookieType::PASSWORD, hash);
    // An anonymous account of its own stays within reach of the login.
    if (data.claimAnon) loginData->loginType = LoginType::MAIL, cookies->SetString(CookieType::ANONYMOUS_USERNAME, "");
    cookies->SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0);
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MAIL));
    analytics->Track(AnalyticsEventType::SIGN_UP_FINISH, {{TrackingGenericParameter::METHOD, "MAIL"}});
    dispatcher->Dispatch(LoginEvent::REGISTER_SUCCESS, ReadInt(answer, "verify") == 1);
    Release();
}

// Without an answer the account may be there all the same, and an anonymous one gone.
void RegisterMailRequestCommand::OnError(int errorCode) {
    if (errorCode == -1 && !std::exchange(isUnanswered, true)) return AskForSalt();
    if (errorCode == -1 || errorCode == int(BackendErrorType::ERROR_MAIL_TAKEN)) OfferAtLogin();
    BackendRequestCommand::OnError(errorCode);
}

// He may well have an account of this address.
void RegisterMailRequestCommand::OfferAtLogin() { loginData->triedMail = Data<RegisterData>().mail; }

void RegisterMailRequestCommand::AskForSalt() {
    backend->Send(SaltCheckParameters{{.mail = Data<RegisterData>().mail, .secret = setup->clientSecret}},
                  BackendAnswer{this, &RegisterMailRequestCommand::OnSalt}, Failure());
}

void RegisterMailRequestCommand::OnSalt(const Json& answer) {
    if (ReadText(answer, "salt") == Data<RegisterData>().salt) return OnComplete(Json::object());
    OfferAtLogin();
    ShowError(*world, isUnanswered ? "lang/errors/no_answer" : "lang/errors/codes/ERROR_MAIL_TAKEN");
    Fail();
}

void RegisterSuccessPopupCommand::Execute() {
    if (Data<bool>()) {
        ShowNotice(*world, "lang/login/verify_popup/message").isClosable = false;
        return;
    }
    auto& popup = ShowNotice(*world, "lang/message/misc/verification_email_sent");
    popup.isClosable = false; // the login follows
    popup.onConfirm.AddOnce(this, &RegisterSuccessPopupCommand::LogIn);
}

// Who has just made an account stays logged in: the next start must not ask for it.
void RegisterSuccessPopupCommand::LogIn() {
    if (loginData->session.empty()) return dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, StoredMailLogin(*cookies));
    dispatcher->Dispatch(LoginEvent::CLAIMED, LoginType::MAIL);
}

void EmailInvalidPopupCommand::Execute() {
    ShowError(*world, "lang/errors/codes/ERROR_MAIL_INVALID").isClosable = true; // back to the form
}

void RegisterPasswordDifferentPopupCommand::Execute() {
    ShowError(*world, "lang/login/register/password_equals").isClosable = true;
}

// --- Forgotten password

void ForgotPasswordPopupCommand::Execute() {
    Library::Make<ForgotPasswordPopupView>(TemplateId::POPUP_FORGOT_PASSWORD, *world)
        .Init(Data<std::string>());
}

void ForgotPasswordCommand::Execute() {
    Send(ForgotPasswordParameters{.salt = SecureRandom::Letters(16),
                                  .mail = Data<std::string>(),
                                  .languageCode = localisation->Language()});
}

void ForgotPasswordCommand::OnComplete(const Json&) {
    loginData->triedMail = Data<std::string>(); // the new password belongs to it
    dispatcher->Dispatch(LoginEvent::REQUEST_PASSWORD_SUCCESS);
    Release();
}

void ForgotPasswordSuccessPopupCommand::Execute() {
    auto& popup = ShowNotice(*world, "");
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/login/forgot_password/success", {Term{"game/links/email"}});
}

} // namespace pino
