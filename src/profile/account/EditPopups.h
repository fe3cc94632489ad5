/*
 * Declares the popups for editing name, password and mail address, with the behaviour they share
 * in one mediator template. A view reports through signals, its mediator passes good values on
 * with Send, and the form stays open while the request runs. The template argument `accepted` ties
 * the two ends together: it is the event that ends the form and the one at which its draft is
 * forgotten. PasswordChange and MailChange are the payloads that the commands read back by type.
 */
#pragma once
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "core/popups/DecisionPopup.h"
#include "core/popups/Drafts.h"
#include "events/ProfileEvent.h"
#include "runtime/input/InputField.h"

namespace pino {

// The forms in which the player changes his name, password and mail address. What is wrong is told by a notice; what he has
// typed stays to be mended until the service accepts it, except for a wrong password, which he cannot read.
template <class View, ProfileEvent accepted>
class AccountFormMediator : public DecisionPopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        DecisionPopupMediator<View>::UpdateListeners(toAdd);
        // Each form waits for its own success: the name form is ended by NAME_CHANGED_SUCCESS, not
        // by a password changed meanwhile.
        this->dispatcher->UpdateListener(toAdd, accepted, this, &AccountFormMediator::Leave);
        this->dispatcher->UpdateListener(toAdd, BackendResponseEvent::ERROR, this, &AccountFormMediator::OnRefused);
    }
    void OnCancel() override { this->Close(); } // with its draft

protected:
    template <class T>
    void Send(ProfileEvent change, const T& typed) {
        // The draft is told before the change is dispatched, so it is already waiting should the
        // success come at once. A popup without a DraftView is sent all the same.
        if (auto* draft = this->Object().template Get<DraftView>()) draft->ForgetAt(accepted);
        this->dispatcher->Dispatch(change, typed);
    }

private:
    void OnRefused(const Event& event) {
        const int* code = event.FindData<int>();
        // Settled at compile time: for a view without ClearPassword, such as the name form, the
        // branch is dropped and nothing is cleared. An error event that carries no int gives a
        // null code and is passed over.
        if constexpr (requires(View view) { view.ClearPassword(); })
            if (code && *code == int(BackendErrorType::ERROR_PASSWORD_INCORRECT)) this->view->ClearPassword();
    }
};

class ProfilPopupChangeNameView : public DecisionPopupView {
public:
    Signal<> onNotEnoughCharacters;
    Signal<std::string> onNameChanged;

    void OnInstantiate() override;
    void OnClickOkay() override;

private:
    InputField* name = nullptr;
};

class ProfilPopupChangeNameMediator : public AccountFormMediator<ProfilPopupChangeNameView, ProfileEvent::NAME_CHANGED_SUCCESS> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnTooShort();
    void OnChanged(const std::string& name);
};

// Without blanks at its ends, and with single ones between words.
std::string CleanName(std::string_view typed);

struct PasswordChange {
    std::string oldPassword, newPassword; // as typed
};

class ProfilPopupChangePasswordView : public DecisionPopupView {
public:
    Signal<> onPasswordErrorDifferent;
    Signal<PasswordChange> onPasswordChanged;

    void OnInstantiate() override;
    void OnClickOkay() override;
    // Only the old password goes, as it is the one the service has found wrong; the new one and
    // its repetition need not be typed again.
    void ClearPassword() { oldPassword->SetText(""); }

private:
    InputField *oldPassword = nullptr, *newPassword = nullptr, *repetition = nullptr;
};

class ProfilPopupChangePasswordMediator : public AccountFormMediator<ProfilPopupChangePasswordView, ProfileEvent::PASSWORD_CHANGED_SUCCESS> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnDifferent();
    void OnChanged(const PasswordChange& change);
};

struct MailChange {
    std::string password, mail; // as typed
};

class ChangeEmailPopupView : public DecisionPopupView {
public:
    Signal<> onEmailInvalid, onEmailDifferent;
    Signal<MailChange> onEmailChanged;

    void OnInstantiate() override;
    void OnClickOkay() override;
    // Leaves both address fields as they are, so only the password has to be typed again.
    void ClearPassword() { password->SetText(""); }

private:
    InputField *password = nullptr, *mail = nullptr, *repetition = nullptr;
};

class ChangeEmailPopupMediator : public AccountFormMediator<ChangeEmailPopupView, ProfileEvent::EMAIL_CHANGED_SUCCESS> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnInvalid();
    void OnDifferent();
    void OnChanged(const MailChange& change);
};

} // namespace pino
