/*
 * Runs two popups about the player's data: one offers the privacy choices, the other asks for the
 * mail address that a copy of the data should go to. In both, the view finds its controls and
 * turns clicks into signals, while the mediator fills the view in OnRegister and answers the
 * signals with events or web pages. The settings popup closes as soon as one of its choices is
 * dispatched; the mail popup waits for the event that says the request was accepted.
 */
#include "legal/PrivacyPopups.h"

#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/links/WebService.h"
#include "core/views/PopupContainer.h"
#include "events/LegalEvent.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/layout/Screen.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/MailField.h"

namespace pino {

// --- Settings

void PrivacySettingsPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    RequireChild(Object(), "Button_Policy").Require<KavrinButton>().onLinkClick.AddListener(this, [this] { onPolicy.Dispatch(); });
    auto& analytics = RequireChild(Object(), "Button_Analytics").Require<KavrinButton>();
    analytics.onLinkClick.AddListener(this, [this] { onAnalytics.Dispatch(); });
    // Locked until OfferAnalytics is called, as the address of the page comes later than the
    // popup.
    analytics.SetInteractable(false);
}

void PrivacySettingsPopupView::Init(bool isTracked, bool hasAdsConsent, bool hasAnalyticsPage) {
    SetLabelTerm(Object(), "Button_Tracking", isTracked ? "lang/data/privacy/tracking_on" : "lang/data/privacy/tracking_off");
    RequireChild(Object(), "Button_Ads_Consent").SetActive(hasAdsConsent);
    RequireChild(Object(), "Button_Analytics").SetActive(hasAnalyticsPage);
}

void PrivacySettingsPopupView::OfferAnalytics() { RequireChild(Object(), "Button_Analytics").Require<KavrinButton>().SetInteractable(true); }

void PrivacySettingsPopupMediator::OnRegister() {
    // The return value decides whether the button is there at all, the callback when it can be
    // pressed. Init changes only the visibility, so a callback that has already come is not undone
    // by it.
    const bool hasAnalyticsPage = analytics->RequestPrivacyPage({this, &PrivacySettingsPopupMediator::OnAnalyticsPage});
    const bool isMobile = Object().GetWorld().System<Screen>().IsMobile();
    // The consent state is only asked for on mobile, since && stops at the first false; elsewhere
    // the button is hidden.
    view->Init(cookies->GetBool(CookieType::TRACKING), isMobile && ads->GetConsentState() != ConsentState::NOT_REQUIRED, hasAnalyticsPage);
}

void PrivacySettingsPopupMediator::UpdateListeners(bool toAdd) {
    view->onPolicy.UpdateListener(toAdd, this, &PrivacySettingsPopupMediator::OnPolicy);
    view->onAnalytics.UpdateListener(toAdd, this, &PrivacySettingsPopupMediator::OnAnalytics);
    // Each of these four events closes the popup through OnChosen, whoever dispatched it, so the
    // view needs no signals for them.
    for (const LegalEvent choice :
         {LegalEvent::TRACKING_SETTING, LegalEvent::LOAD_DATA, LegalEvent::CLEAR_DATA, LegalEvent::UMP_ADS_CONSENT})
        dispatcher->UpdateListener(toAdd, choice, this, &PrivacySettingsPopupMediator::OnChosen);
}

void PrivacySettingsPopupMediator::OnAnalyticsPage(const std::string& address) {
    // Stored before the button is unlocked, because OnAnalytics opens whatever stands here.
    analyticsPage = address;
    view->OfferAnalytics();
}

void PrivacySettingsPopupMediator::OnAnalytics() { pages->OpenUrl(analyticsPage); }

void PrivacySettingsPopupMediator::OnPolicy() {
    World& world = Object().GetWorld();
    // Off mobile the policy is a web page whose address is itself a translated term, so it can
    // differ by language, and the popup stays open. On mobile an event asks for the policy and the
    // popup closes.
    if (!world.System<Screen>().IsMobile()) return pages->OpenUrl(world.System<Localisation>().Translate("game/links/legal_web/datapolicy"));
    dispatcher->Dispatch(LegalEvent::PRIVACY);
    Object().Destroy();
}

// --- A copy of the data

void DataSendMailPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    // Init and ReadMail both go through this pointer, so OnInstantiate has to run before them.
    mail = Object().GetInChildren<InputField>();
    OnClick(*this, "Button_Send", onSend);
    OnClick(*this, "Button_Cancel", &DataSendMailPopupView::OnClickClose);
}

void DataSendMailPopupView::Init(const std::string& address) { mail->SetText(address); }

std::string DataSendMailPopupView::ReadMail() { return ReadAddress(*mail); }

void DataSendMailPopupMediator::OnRegister() {
    // The known mail is only filled in for a login that isn't anonymous.
    view->Init(loginData->loginType == LoginType::ANONYMOUS ? "" : loginData->mail);
}

void DataSendMailPopupMediator::UpdateListeners(bool toAdd) {
    view->onSend.UpdateListener(toAdd, this, &DataSendMailPopupMediator::OnSend);
    dispatcher->UpdateListener(toAdd, LegalEvent::LOAD_DATA_ACCEPTED, this, &DataSendMailPopupMediator::Leave);
}

void DataSendMailPopupMediator::OnSend() {
    const std::string address = view->ReadMail();
    // A malformed address is reported through the same event as an error of the backend. Nothing
    // is sent, and the form stays open with what was typed.
    if (!IsValidMail(address)) return dispatcher->Dispatch(BackendResponseEvent::ERROR, int(BackendErrorType::ERROR_MAIL_INVALID));
    dispatcher->Dispatch(LegalEvent::LOAD_DATA_SEND, address);
}

} // namespace pino
