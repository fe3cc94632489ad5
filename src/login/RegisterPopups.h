#pragma once
#include "core/popups/DecisionPopup.h"
#include "events/LoginEvent.h"

namespace pino {

class CookieService;
class IAnalyticsService;
class InputField;

// Both are seen over the login as well as over the lobby.

// The form for a new account.
class RegisterPopupView : public DecisionPopupView {
public:
    void OnInstantiate() override;
    // The anonymous account in use gets the address, and keeps everything it has.
    void EnableAnonymousClaimMode();
    // Without blanks, which nobody means to type into an address. What has not changed is the same registration, with the
    // same salt: perhaps only its answer was lost.
    const RegisterData& ReadForm();
    bool HasSamePasswords(); // else he types them anew

private:
    InputField *mail = nullptr, *password = nullptr, *repetition = nullptr;
    bool isClaim = false;
    RegisterData form;
};

class RegisterPopupMediator : public DecisionPopupMediator<RegisterPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;
    void OnOk() override;
    void OnCancel() override { Close(); } // the draft goes, too

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
};

class ForgotPasswordPopupView : public DecisionPopupView {
public:
    void OnInstantiate() override;
    void Init(const std::string& writtenMail);
    std::string ReadMail();

private:
    InputField* mail = nullptr;
};

// Open until the request is accepted.
class ForgotPasswordPopupMediator : public DecisionPopupMediator<ForgotPasswordPopupView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnOk() override;

private:
    void Remove() { Object().Destroy(); }
};

} // namespace pino
