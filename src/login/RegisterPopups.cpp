/*
 * Runs the two forms for a new account and for a forgotten password. In both, the view finds and
 * reads its input fields, and the mediator checks what was read when OK is pressed and dispatches
 * either a complaint or the request. Neither form closes on OK: the registration waits for
 * success, a logout or a cancel, the other for the accepted request. That way a failed try leaves
 * what was typed in place.
 */
#include "login/RegisterPopups.h"

#include "base/Crypto.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "login/LoginPopups.h"
#include "ui/Labels.h"
#include "ui/inputs/MailField.h"

namespace pino {

// --- Registration

void RegisterPopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    mail = &RequireChild(Object(), "InputField_Email").Require<InputField>();
    password = &RequireChild(Object(), "InputField_Password").Require<InputField>();
    repetition = &RequireChild(Object(), "InputField_Repeat_Password").Require<InputField>();
}

void RegisterPopupView::EnableAnonymousClaimMode() {
    // ReadForm() passes this on as claimAnon, which decides which request
    // RegisterMailRequestCommand sends.
    isClaim = true;
    SetLabelTerm(Object(), "Text_Headline", "lang/login/register/claim_headline");
    SetLabelTerm(Object(), "Text_Message", "lang/login/register/claim_message");
    SetLabelTerm(Object(), "Button_OK", "lang/login/save_profile/save");
}

const RegisterData& RegisterPopupView::ReadForm() {
    // The old salt is copied in first, so the comparison below depends on the other members alone.
    // Pressing OK twice with the same entries keeps the salt; changing one letter of the password
    // draws 16 new letters. RegisterMailRequestCommand tells a repeated registration by that salt.
    RegisterData read{.mail = ReadAddress(*mail), .password = password->GetText(), .claimAnon = isClaim, .salt = form.salt};
    if (read != form) read.salt = SecureRandom::Letters(16);
    // The result refers to the member and is overwritten by the next call.
    return form = std::move(read);
}

bool RegisterPopupView::HasSamePasswords() { return IsRepeated(*password, *repetition); }

void RegisterPopupMediator::OnRegister() {
    // The start of a sign-up is counted here and not in OnOk(), so repeated presses do not count
    // again.
    analytics->Track(AnalyticsEventType::SIGN_UP_START, {{TrackingGenericParameter::METHOD, "MAIL"}});
    ShowSecretsWarning(Object(), *cookies);
}

void RegisterPopupMediator::UpdateListeners(bool toAdd) {
    DecisionPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, LoginEvent::REGISTER_SUCCESS, this, &RegisterPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, ProfileEvent::LOGOUT, this, &RegisterPopupMediator::Close);
}

void RegisterPopupMediator::OnOk() {
    const RegisterData& data = view->ReadForm();
    // One complaint at a time, the address first. The repetition is not part of RegisterData, so
    // correcting it alone keeps the salt.
    if (!IsValidMail(data.mail))
        dispatcher->Dispatch(AppEvent::EMAIL_INVALID);
    else if (!view->HasSamePasswords())
        dispatcher->Dispatch(LoginEvent::REGISTER_PASSWORD_DIFFERENT);
    else
        dispatcher->Dispatch(LoginEvent::REGISTER_BUTTON_CLICKED, data);
}

// --- Forgotten password

void ForgotPasswordPopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    // This child holds the address in this popup, whatever it is called: ReadMail() reads it as
    // one.
    mail = &RequireChild(Object(), "InputField_Password").Require<InputField>();
}

void ForgotPasswordPopupView::Init(const std::string& writtenMail) {
    // Needs the field that OnInstantiate() looks up, so it can only be called on an instantiated
    // popup.
    mail->SetText(writtenMail);
}

std::string ForgotPasswordPopupView::ReadMail() {
    return ReadAddress(*mail);
}

void ForgotPasswordPopupMediator::UpdateListeners(bool toAdd) {
    DecisionPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, LoginEvent::REQUEST_PASSWORD_SUCCESS, this, &ForgotPasswordPopupMediator::Remove);
}

void ForgotPasswordPopupMediator::OnOk() {
    const std::string address = view->ReadMail();
    if (!IsValidMail(address)) return dispatcher->Dispatch(LoginEvent::REGISTER_EMAIL_INVALID);
    dispatcher->Dispatch(LoginEvent::REQUEST_PASSWORD_CLICKED, address);
}

} // namespace pino
