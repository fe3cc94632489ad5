/*
 * Reads and checks the forms for a new name, password or mail address. A click on okay makes the
 * view read its fields and dispatch one signal, either with the values or for the mistake found.
 * The mediator turns that signal into an event: mistakes go straight to the dispatcher, good
 * values through Send, which also settles what becomes of the draft. The view pointers are filled
 * in OnInstantiate, so that has to run before a click is handled.
 */
#include "profile/account/EditPopups.h"

#include "base/Encoding.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "core/views/PopupContainer.h"
#include "ui/Labels.h"
#include "ui/inputs/MailField.h"

namespace pino {

namespace {

constexpr std::size_t shortestName = 3;

// The container must have an InputField beneath it, because the pointer found is dereferenced at
// once.
InputField& FieldIn(SceneObject& popup, std::string_view container) {
    return *RequireChild(popup, container).GetInChildren<InputField>();
}

} // namespace

// --- Name

std::string CleanName(std::string_view typed) {
    // Typed as "  Anna \t B ", the name becomes "Anna B": the leading blanks are skipped because
    // wasBlank starts as true, the first blank of the inner run is written as a plain space and
    // the rest of the run dropped, and the one left at the end is removed after the loop.
    std::u32string name;
    bool wasBlank = true; // none at the beginning
    for (const char32_t c : ToCodePoints(typed)) {
        // Covers white space beyond ASCII as well, such as the no-break space 0xa0, so that a name
        // cannot look blank or padded through those. Working on code points keeps multi-byte
        // characters whole.
        const bool isBlank = c == ' ' || (c >= '\t' && c <= '\r') || c == 0x85 || c == 0xa0 || c == 0x1680 ||
                             (c >= 0x2000 && c <= 0x200a) || c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f ||
                             c == 0x3000;
        if (!isBlank || !wasBlank) name += isBlank ? U' ' : c;
        wasBlank = isBlank;
    }
    // One blank at most can be left at the end. A text of blanks alone has given an empty name by
    // now, on which pop_back would be undefined.
    if (!name.empty() && wasBlank) name.pop_back();
    return FromCodePoints(name);
}

void ProfilPopupChangeNameView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    name = &FieldIn(Object(), "Container_Change_Name");
}

void ProfilPopupChangeNameView::OnClickOkay() {
    const std::string cleaned = CleanName(name->GetText());
    // Counted after cleaning: " Al " comes down to two characters and is refused, while "A B" has
    // three and is passed on in its cleaned form.
    if (CountCharacters(cleaned) < shortestName)
        onNotEnoughCharacters.Dispatch();
    else
        onNameChanged.Dispatch(cleaned);
}

void ProfilPopupChangeNameMediator::UpdateListeners(bool toAdd) {
    // The base listens for the success that ends the form and for errors; left out, the popup
    // would hear neither.
    AccountFormMediator::UpdateListeners(toAdd);
    view->onNotEnoughCharacters.UpdateListener(toAdd, this, &ProfilPopupChangeNameMediator::OnTooShort);
    view->onNameChanged.UpdateListener(toAdd, this, &ProfilPopupChangeNameMediator::OnChanged);
}

void ProfilPopupChangeNameMediator::OnTooShort() { dispatcher->Dispatch(ProfileEvent::NAME_NOT_ENOUGH_CHARACTERS); }

void ProfilPopupChangeNameMediator::OnChanged(const std::string& name) {
    Send(ProfileEvent::NAME_CHANGED, name);
}

// --- Password

void ProfilPopupChangePasswordView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    oldPassword = &FieldIn(Object(), "Container_Old_Password");
    newPassword = &FieldIn(Object(), "Container_New_Password");
    repetition = &FieldIn(Object(), "Container_Repeat_Password");
}

void ProfilPopupChangePasswordView::OnClickOkay() {
    const PasswordChange change{oldPassword->GetText(), newPassword->GetText()};
    if (IsRepeated(*newPassword, *repetition)) return onPasswordChanged.Dispatch(change);
    onPasswordErrorDifferent.Dispatch();
}

void ProfilPopupChangePasswordMediator::UpdateListeners(bool toAdd) {
    AccountFormMediator::UpdateListeners(toAdd);
    view->onPasswordErrorDifferent.UpdateListener(toAdd, this, &ProfilPopupChangePasswordMediator::OnDifferent);
    view->onPasswordChanged.UpdateListener(toAdd, this, &ProfilPopupChangePasswordMediator::OnChanged);
}

void ProfilPopupChangePasswordMediator::OnDifferent() {
    dispatcher->Dispatch(ProfileEvent::PASSWORD_CHANGED_ERROR_DIFFERENT);
}

void ProfilPopupChangePasswordMediator::OnChanged(const PasswordChange& change) {
    Send(ProfileEvent::PASSWORD_CHANGED, change);
}

// --- Mail address

void ChangeEmailPopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    password = &FieldIn(Object(), "Container_Password");
    mail = &FieldIn(Object(), "Container_New_Mail");
    repetition = &FieldIn(Object(), "Container_Repeat_Mail");
}

void ChangeEmailPopupView::OnClickOkay() {
    const std::string address = ReadAddress(*mail);
    // Tested before the repetition, so a malformed address is refused even when it was typed the
    // same way twice.
    if (!IsValidMail(address)) return onEmailInvalid.Dispatch();
    if (address == ReadAddress(*repetition)) return onEmailChanged.Dispatch(MailChange{password->GetText(), address});
    LeadBackTo(*repetition);
    onEmailDifferent.Dispatch();
}

void ChangeEmailPopupMediator::UpdateListeners(bool toAdd) {
    AccountFormMediator::UpdateListeners(toAdd);
    view->onEmailInvalid.UpdateListener(toAdd, this, &ChangeEmailPopupMediator::OnInvalid);
    view->onEmailDifferent.UpdateListener(toAdd, this, &ChangeEmailPopupMediator::OnDifferent);
    view->onEmailChanged.UpdateListener(toAdd, this, &ChangeEmailPopupMediator::OnChanged);
}

void ChangeEmailPopupMediator::OnInvalid() {
    // Takes the road of an error from the service, with the code as an int because
    // AccountFormMediator::OnRefused looks for that type. The code differs from the one for a
    // wrong password, so the password field keeps its text.
    dispatcher->Dispatch(BackendResponseEvent::ERROR, int(BackendErrorType::ERROR_MAIL_INVALID));
}

void ChangeEmailPopupMediator::OnDifferent() { dispatcher->Dispatch(ProfileEvent::EMAIL_CHANGED_ERROR_DIFFERENT); }

void ChangeEmailPopupMediator::OnChanged(const MailChange& change) {
    Send(ProfileEvent::EMAIL_CHANGED, change);
}

} // namespace pino
