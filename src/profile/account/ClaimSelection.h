#pragma once
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

class IFacebookService;
struct LoginData;
struct WelcomeData;

// The ways to turn an anonymous account into one that outlasts the device: TemplateId::POPUP_CLAIM_SELECTION.
class ClaimAnonymousSelectionPopupView : public BasePopupView {
public:
    Signal<> onMail, onFacebook, onApple;

    void OnInstantiate() override;
    // What it brings: chips for an address, and for confirming it.
    void InitSubline(int chipsReward, int chipsVerification, bool isFacebookEnabled);
    // Instead: that something else needs an account.
    void SetText(bool isForFeature);

private:
    void ShowThanks();
    int reward = 0, verification = 0;
    bool isFeature = false;
};

class ClaimAnonymousSelectionPopupMediator : public PopupMediator<ClaimAnonymousSelectionPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnMail();
    void OnFacebook();
    void OnApple();
    Inject<IFacebookService> facebook{this}; // or none
    Inject<LoginData> login{this};
    Inject<WelcomeData> welcome{this};
};

} // namespace pino
