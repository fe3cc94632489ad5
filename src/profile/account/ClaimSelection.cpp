/*
 * Runs the popup in which a guest picks how to turn the account into a lasting one. The view keeps
 * both chip amounts and whether a feature asked for the account, and writes its two text lines
 * anew from them, so InitSubline and SetText may come in either order. The mediator hands over the
 * amounts from the welcome data, and turns a click into a profile event before it destroys the
 * popup.
 */
#include "profile/account/ClaimSelection.h"

#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/views/PopupContainer.h"
#include "events/ProfileEvent.h"
#include "integrations/social/IFacebookService.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void ClaimAnonymousSelectionPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Mail", onMail);
    OnClick(*this, "Button_Facebook", onFacebook);
    OnClick(*this, "Button_Apple_Login", onApple);
    // Wired like the others but hidden here; neither InitSubline nor SetText shows it again.
    RequireChild(Object(), "Button_Apple_Login").SetActive(false);
}

void ClaimAnonymousSelectionPopupView::InitSubline(int chipsReward, int chipsVerification, bool isFacebookEnabled) {
    RequireChild(Object(), "Button_Facebook").SetActive(isFacebookEnabled);
    reward = chipsReward, verification = chipsVerification;
    // Passing the stored flag back keeps an earlier SetText(true) and redraws it with the amounts
    // now known.
    SetText(isFeature);
}

void ClaimAnonymousSelectionPopupView::SetText(bool isForFeature) {
    isFeature = isForFeature;
    if (isFeature)
        SetLabelTerm(Object(), "Text_Subline", "lang/login/claim_anonymous_selection/use_feature");
    else if (reward > 0)
        SetLabelTerm(Object(), "Text_Subline", "lang/login/claim_anonymous_selection/subline", {reward});
    else
        SetLabelTerm(Object(), "Text_Subline", "lang/login/register/claim_message");
    ShowThanks();
}

// Why he needs an account stands where the reward does otherwise.
void ClaimAnonymousSelectionPopupView::ShowThanks() {
    // With 500 chips for the account and 100 for confirming, a feature request names {500, 100}
    // here, any other popup {100}. With 500 and 0 the feature request names {500}, and otherwise
    // the line is hidden.
    const bool namesReward = isFeature && reward > 0;
    RequireChild(Object(), "Text_Verification").SetActive(namesReward || verification > 0);
    if (namesReward && verification > 0)
        SetLabelTerm(Object(), "Text_Verification", "lang/login/claim_anonymous_selection/rewards", {reward, verification});
    else if (namesReward)
        SetLabelTerm(Object(), "Text_Verification", "lang/login/save_profile/subline", {reward});
    else
        SetLabelTerm(Object(), "Text_Verification", "lang/login/claim_anonymous_selection/verification", {verification});
}

void ClaimAnonymousSelectionPopupMediator::OnRegister() {
    const auto& chips = welcome->claimAnonymousChips;
    // Without a Facebook service the injected pointer converts to false, which hides its button.
    view->InitSubline(chips.rewardClaimAnonymous, chips.rewardVerification, bool(facebook));
    login->hasAnsweredClaim = true; // whatever he chooses: he has been asked
}

void ClaimAnonymousSelectionPopupMediator::UpdateListeners(bool toAdd) {
    view->onMail.UpdateListener(toAdd, this, &ClaimAnonymousSelectionPopupMediator::OnMail);
    view->onFacebook.UpdateListener(toAdd, this, &ClaimAnonymousSelectionPopupMediator::OnFacebook);
    view->onApple.UpdateListener(toAdd, this, &ClaimAnonymousSelectionPopupMediator::OnApple);
}

void ClaimAnonymousSelectionPopupMediator::OnMail() {
    dispatcher->Dispatch(ProfileEvent::CLAIM_MAIL_SELECTED);
    Object().Destroy();
}

void ClaimAnonymousSelectionPopupMediator::OnFacebook() {
    dispatcher->Dispatch(ProfileEvent::CLAIM_FB_SELECTED);
    Object().Destroy();
}

void ClaimAnonymousSelectionPopupMediator::OnApple() {
    dispatcher->Dispatch(ProfileEvent::CLAIM_APPLE_SELECTED);
    Object().Destroy();
}

} // namespace pino
