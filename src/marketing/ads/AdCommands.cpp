#include "marketing/ads/AdCommands.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/CmpMotivationPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/AdEvent.h"

namespace pino {

void AdErrorCommand::Execute() {
    const bool isNoFill = TriggeringEvent().Key() == AdEvent::ERROR_NO_FILL;
    const bool hasChoice = world->System<AppConfig>().IsMobileFlow() && ads->GetConsentState() != ConsentState::NOT_REQUIRED;
    const char* message = !isNoFill   ? "lang/errors/codes/ERROR_UNKNOWN"
                          : hasChoice ? "lang/no_fill/content"
                                      : "lang/errors/codes/ERROR_REWARDED_VIDEO";
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY_X, IconType::NEGATIVE, "lang/generic/attention", message);
    popup.SetButtonTerm(isNoFill && hasChoice ? "lang/no_fill/button" : "lang/generic/okay");
    popup.priority = PopupPriority::URGENT;
    if (hasChoice) popup.onConfirm.AddOnce(this, &AdErrorCommand::OnOkay);
}

void AdErrorCommand::OnOkay() {
    Library::Make<CmpMotivationPopupView>(TemplateId::POPUP_CMP_MOTIVATION, *world)
        .onContinue.AddOnce(this, [this] { ads->ShowPrivacyOptions({this, [] {}}); });
}

void SendAdImpressionCommand::Execute() {
    const auto& paid = Data<AdPaidEventData>();
    tracking->TrackAdRevenue(paid.value.micros, paid.value.currency);
    Send(AdRevenueDataParameters{std::to_string(paid.value.micros), paid.value.currency, int(paid.type)}, BackendErrors::QUIET);
}

void SendAdImpressionCommand::OnComplete(const Json& answer) {
    ads->UpdateCooldown(answer);
    Release();
}

void RequestAdProviderDataCommand::Execute() {
    if (!ads->IsOffered()) return;
    Retain(Until::LOGOUT);
    Send(AdProviderDataParameters{}, BackendErrors::QUIET);
}

// Or whoever has paid for time without advertisements would see them until his next login.
void RequestAdProviderDataCommand::OnError(int errorCode) {
    if (errorCode == -1) StartRoutine(AskAgain());
    else Release();
}

Routine RequestAdProviderDataCommand::AskAgain() {
    co_await Seconds(30);
    Send(AdProviderDataParameters{}, BackendErrors::QUIET);
}

void PremiumEndsAdsCommand::Execute() {
    const bool areShown = ads->IsExisting(AdId::INTERSTITIAL) || ads->IsExisting(AdId::SELECT_TABLE);
    if (areShown && user->HasPremium()) RequestAdProviderDataCommand::Execute();
}

void RequestAdProviderDataCommand::OnComplete(const Json& answer) {
    ads->UpdateConfig(Member(answer, "data"));
    Release();
}

} // namespace pino
