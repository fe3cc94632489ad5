#pragma once
#include "core/popups/DecisionPopup.h"
#include "events/ProfileEvent.h"

namespace pino {

class InputField;

// The forms in which the player changes his name, password and mail address. What is wrong is told by a notice; what he has
// typed stays to be mended until the service accepts it.
template <class View, ProfileEvent accepted>
class AccountFormMediator : public DecisionPopupMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        DecisionPopupMediator<View>::UpdateListeners(toAdd);
        this->dispatcher->UpdateListener(toAdd, accepted, this, &AccountFormMediator::Leave);
    }

private:
    void Leave() { this->Object().Destroy(); }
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
