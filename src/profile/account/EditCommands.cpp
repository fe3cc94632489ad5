/*
 * Carries changes of name, password and mail address to the service and, once they count, into the
 * login data, the user and the cookies. Each command sends its request in Execute and ends in one
 * of two ways: OnComplete stores the new values, dispatches success and releases, while a refusal
 * dispatches the failure and fails. Password and address share a detour for a missing answer, in
 * which the account's salt decides between the two. A last command turns the resulting events into
 * message popups.
 */
#include "profile/account/EditCommands.h"

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/config/ClientSetup.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/ProfileEvent.h"
#include "profile/AccountRequests.h"
#include "profile/account/EditPopups.h"

namespace pino {

// --- Name

void ChangeNameCommand::Execute() {
    Retain(Until::LOGOUT);
    const auto& newName = Data<std::string>();
    backend->SendChangeName(newName, Answer(), Failure());
    // Listeners get the new name before the service has answered. The user object is renamed only
    // in OnComplete, so a refusal has nothing to undo there.
    dispatcher->Dispatch(ProfileEvent::NAME_CHANGED_INIT, newName);
}

void ChangeNameCommand::OnComplete(const Json&) {
    user->Rename(Data<std::string>());
    dispatcher->Dispatch(ProfileEvent::NAME_CHANGED_SUCCESS, Data<std::string>());
    Release();
}

void ChangeNameCommand::OnError(int) {
    dispatcher->Dispatch(ProfileEvent::NAME_CHANGED_FAIL);
    Fail();
}

// --- Password and mail address

void CredentialsCommand::Change(const BackendRequest& request, std::string newMail, std::string newSalt) {
    mail = std::move(newMail), salt = std::move(newSalt);
    Send(request, BackendErrors::SHOWN_UNLESS_UNANSWERED);
}

// An error of -1 means that no answer came, so the change may or may not have been made. Only that
// starts the salt check, and only once: isChecked makes a failure of the check itself end in
// OnRefused(-1) instead of another round.
void CredentialsCommand::OnError(int errorCode) {
    if (isChecked) return OnRefused(-1); // this says nothing about the change
    if (errorCode != -1) return OnRefused(errorCode);
    isChecked = true;
    backend->Send(SaltCheckParameters{{.mail = mail, .secret = setup->clientSecret}},
                  BackendAnswer{this, &CredentialsCommand::OnSalt}, Failure());
}

void CredentialsCommand::OnSalt(const Json& answer) {
    // For a new password the address is the old one and the salt is new; for a new address it is
    // the other way round. Either way the pair fits the account only once the change has been
    // made.
    if (ReadText(answer, "salt") == salt) return OnComplete(answer);
    ShowError(*world, "lang/errors/no_answer");
    OnRefused(-1);
}

void ChangePasswordCommand::Execute() {
    const auto& change = Data<PasswordChange>();
    salt = SecureRandom::Letters(16);
    hash = Sha256(change.newPassword + salt);
    // The old password is hashed with the salt still in loginData, which OnComplete replaces only
    // when the change counts.
    Change(ChangePasswordParameters{.pw = hash, .oldpw = Sha256(change.oldPassword + loginData->salt), .salt = salt},
           loginData->mail, salt);
}

void ChangePasswordCommand::OnComplete(const Json&) {
    loginData->password = hash, loginData->salt = salt;
    cookies->SetString(CookieType::PASSWORD, hash);
    dispatcher->Dispatch(ProfileEvent::PASSWORD_CHANGED_SUCCESS);
    Release();
}

void ChangePasswordCommand::OnRefused(int) {
    dispatcher->Dispatch(ProfileEvent::PASSWORD_CHANGED_ERROR_WRONG_OLD);
    Fail();
}

void ChangeEmailCommand::Execute() {
    const auto& change = Data<MailChange>();
    hash = Sha256(change.password + loginData->salt);
    cookies->SetString(CookieType::NEW_USERNAME, change.mail);
    Change(ChangeEmailParameters{.password = hash, .lang = localisation->Language(), .email = EncodeBase64(change.mail)},
           change.mail, loginData->salt);
}

void ChangeEmailCommand::OnComplete(const Json&) {
    const std::string& mail = Data<MailChange>().mail;
    cookies->SetString(CookieType::USERNAME, mail);
    cookies->SetString(CookieType::PASSWORD, hash);
    loginData->mail = mail, loginData->password = hash;
    loginData->verified = false; // the new one: from now on the service is asked
    dispatcher->Dispatch(ProfileEvent::EMAIL_CHANGED_SUCCESS);
    Release();
}

void ChangeEmailCommand::OnRefused(int errorCode) {
    // After -1 the outcome is not settled, so the new address stays in its cookie.
    if (errorCode != -1) cookies->SetString(CookieType::NEW_USERNAME, ""); // it does not count
    dispatcher->Dispatch(ProfileEvent::EMAIL_CHANGED_ERROR_WRONG_PW, errorCode);
    Fail();
}

// --- Notices

void AccountNoticeCommand::Execute() {
    struct Notice {
        ProfileEvent event;
        IconType icon;
        const char* term;
    };
    static constexpr Notice notices[]{
        {ProfileEvent::NAME_NOT_ENOUGH_CHARACTERS, IconType::NEGATIVE, "lang/lobby/profile_popup/nick_too_short"},
        {ProfileEvent::PASSWORD_CHANGED_ERROR_DIFFERENT, IconType::NEGATIVE, "lang/login/register/password_equals"},
        {ProfileEvent::PASSWORD_CHANGED_SUCCESS, IconType::POSITIVE, "lang/login/change_password/success"},
        {ProfileEvent::EMAIL_CHANGED_ERROR_DIFFERENT, IconType::NEGATIVE, "lang/lobby/change_email/different_emails"},
        {ProfileEvent::EMAIL_CHANGED_SUCCESS, IconType::POSITIVE, "lang/lobby/change_email/success"}};
    // The row found is used without a test for the end of the table, so an event bound to this
    // command needs a row above.
    const auto notice = std::ranges::find(notices, TriggeringEvent().Key(), [](const Notice& one) { return EnumValue(one.event); });
    ShowMessagePopup(*world, MessagePopupMode::OKAY, notice->icon, "lang/generic/attention", notice->term);
}

} // namespace pino
