#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupMediator.h"

namespace pino {

class IServer;
class Localisation;
struct RoomModel;
class ScreenModel;

// What hears whether the mail address is confirmed, which is rewarded with chips.
class VerificationCommand : public BackendRequestCommand {
protected:
    void SetVerified(bool isVerified);

private:
    Inject<IServer> server{this};
};

// Comes first in the sequence of what needs an account: a guest hears so before he has agreed to the terms for nothing.
class AccountCheckCommand : public Command {
public:
    void Execute() override;

private:
    Inject<LoginData> loginData{this};
};

// Comes before what needs a confirmed mail address, in a sequence, and asks whether there is one. It stops nobody: the
// command behind it looks at LoginData::verified, and the service checks once more.
class VerificationCheckCommand : public VerificationCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    Inject<ScreenModel> screens{this};
};

// For ProfileEvent::VERIFY, whose payload says whether a feature asks for it: explains what to do.
class VerifyPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<LoginData> loginData{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
};

// Sends the letter again.
class VerificationMailCommand : public VerificationCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    Inject<Localisation> localisation{this};
    Inject<World> world{this};
};

// Where the letter goes, and the way to another address: TemplateId::POPUP_VERIFY and POPUP_VERIFY_FEATURE.
class VerifyPopupView : public BasePopupView {
public:
    Signal<> onVerify, onChangeMail;
    void OnInstantiate() override;
};

class VerifyPopupMediator : public PopupMediator<VerifyPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnVerify();
    void OnChangeMail();
    Inject<LoginData> loginData{this};
};

} // namespace pino
