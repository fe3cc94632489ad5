/*
 * Waits for the advertising framework's consent state and acts on it: an explanation and then the
 * form where consent is required, the analytics permission where it is not, nothing while the
 * state stays unknown. End sets the flag on which Ask waits before it releases the command.
 */
#include "login/Consent.h"

#include "core/assets/Library.h"
#include "core/popups/CmpMotivationPopup.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"

namespace pino {

void CheckConsentFlowCommand::Execute() {
    Retain(Until::CONNECTION);
    StartRoutine(Ask());
}

Routine CheckConsentFlowCommand::Ask() {
    const auto isKnown = [this] { return ads->GetConsentState() != ConsentState::UNKNOWN; };
    co_await Until(isKnown, longestWait);
    const ConsentState state = ads->GetConsentState();
    if (state == ConsentState::REQUIRED) {
        const Ref popup = &Library::Make<CmpMotivationPopupView>(TemplateId::POPUP_CMP_MOTIVATION, *world);
        popup->onContinue.AddOnce(this, [this] { isExplained = true; });
        co_await Seconds(0, [&] { return isExplained || !popup; });
        if (isExplained) ads->ShowConsentForm({this, &CheckConsentFlowCommand::End});
        else End(); // a table has begun: the next login asks
    } else if (state == ConsentState::NOT_REQUIRED) {
        analytics->AskForPermission({this, &CheckConsentFlowCommand::End});
    } else {
        End();
    }
    // The 60 seconds begin only here, so the time spent reading the explanation above does not
    // count.
    co_await Until([this] { return isAnswered; }, longestAnswer);
    Release();
}

} // namespace pino
