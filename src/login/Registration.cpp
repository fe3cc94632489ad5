#include "login/Registration.h"

#include "base/Crypto.h"
#include "base/Json.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/LoginEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "connection/user/Device.h"
#include "login/LoginRequests.h"
#include "login/MailLogin.h"
#include "login/RegisterPopups.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

constexpr int saltLength = 16;

} // namespace

// --- Registration

void RegisterMailRequestCommand::Execute() {
    const auto& data = Data<RegisterData>();
    mail = data.mail;
    salt = SecureRandom::Letters(saltLength);
    hash = Sha256(data.password + salt);
    if (data.claimAnon)
        Send(MailLoginClaimParameters{
            .mail = mail, .pw = hash, .salt = salt, .lang = localisation->Language()});
    else
        Send(RegisterParameters{.mail = mail,
                                .pw = hash,
                                .salt = salt,
                                .origin = config->Origin(""),
                                .lang = localisation->Language(),
                                .client = std::string(ClientCode(config->client)),
                                .deviceInfo = DeviceInfo(*config),
                                .deviceToken = DeviceToken(*cookies)});
}

void RegisterMailRequestCommand::OnComplete(const Json& answer) {
    loginData->mail = mail, loginData->password = hash, loginData->salt = salt;
    cookies->SetString(CookieType::USERNAME, mail);
    cookies->SetString(CookieType::PASSWORD, hash);
    // An anonymous account of its own stays within reach of the login.
    if (Data<RegisterData>().claimAnon) cookies->SetString(CookieType::ANONYMOUS_USERNAME, "");
    cookies->SetInt(CookieType::ANONYMOUS_LOGIN_COUNT, 0);
    cookies->SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MAIL));
    analytics->Track(AnalyticsEventType::SIGN_UP_FINISH, {{TrackingGenericParameter::METHOD, "MAIL"}});
    dispatcher->Dispatch(LoginEvent::REGISTER_SUCCESS, ReadInt(answer, "verify") == 1);
    Release();
}

void RegisterSuccessPopupCommand::Execute() {
    if (Data<bool>()) {
        ShowNotice(*world, "lang/login/verify_popup/message");
        return;
    }
    ShowNotice(*world, "lang/message/misc/verification_email_sent")
        .onConfirm.AddOnce(this, &RegisterSuccessPopupCommand::LogIn);
}

// Who has just made an account stays logged in: the next start must not ask for it.
void RegisterSuccessPopupCommand::LogIn() {
    dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, StoredMailLogin(*cookies));
}

void EmailInvalidPopupCommand::Execute() {
    ShowError(*world, "lang/errors/codes/ERROR_MAIL_INVALID");
}

void RegisterPasswordDifferentPopupCommand::Execute() {
    ShowError(*world, "lang/login/register/password_equals");
}

// --- Forgotten password

void ForgotPasswordPopupCommand::Execute() {
    Library::Make<ForgotPasswordPopupView>(TemplateId::POPUP_FORGOT_PASSWORD, *world)
        .Init(Data<std::string>());
}

void ForgotPasswordCommand::Execute() {
    Send(ForgotPasswordParameters{.salt = SecureRandom::Letters(saltLength),
                                  .mail = Data<std::string>(),
                                  .languageCode = localisation->Language()});
}

void ForgotPasswordCommand::OnComplete(const Json&) {
    dispatcher->Dispatch(LoginEvent::REQUEST_PASSWORD_SUCCESS);
    Release();
}

void ForgotPasswordSuccessPopupCommand::Execute() {
    auto& popup = ShowNotice(*world, "");
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/login/forgot_password/success", {Term{"game/links/email"}});
}

} // namespace pino
