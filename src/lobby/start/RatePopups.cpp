#include "lobby/start/RatePopups.h"

#include <nlohmann/json.hpp>

#include "connection/backend/IBackend.h"
#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/links/Links.h"
#include "core/links/WebService.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/store/IStoreReview.h"

namespace pino {

namespace {

MessagePopupView& Ask(World& world, const char* headline, const char* question) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::YES_NO, IconType::STARS, headline, question);
    return popup;
}

} // namespace

std::string RateLink(World& world) {
    const std::string term = RateLinkTerm(world.System<AppConfig>().client);
    return term.empty() ? "" : world.System<Localisation>().Translate(term);
}

void RateUsPopupCommand::Execute() {
    analytics->Track(AnalyticsEventType::RATING_SHOW_QUESTION);
    auto& popup = Ask(*world, "lang/message/rate_us/headline", "lang/message/rate_us/question");
    popup.onConfirm.AddListener(this, [this] { dispatcher->Dispatch(LobbyButtonEvent::RATE_ANSWER, true); });
    popup.onDismiss.AddListener(this, [this] { dispatcher->Dispatch(LobbyButtonEvent::RATE_ANSWER, false); });
    // "No" is for ever: whoever only wants to go on is asked another time.
    popup.SetCloseButtonActive(true);
    popup.onClose.AddListener(this, [this] { analytics->Track(AnalyticsEventType::RATING_CANCEL_QUESTION); });
}

void RateUsPopupResultCommand::Execute() {
    cookies->SetDate(CookieType::RATE_DATE, world->GetClock().Now());
    cookies->SetString(CookieType::RATE_VERSION, Version::OfThisProgram().ToString());
    if (Data<bool>()) {
        analytics->Track(AnalyticsEventType::RATING_LIKE_GAME);
        return AskForRating();
    }
    cookies->SetBool(CookieType::APP_LIKE, false);
    analytics->Track(AnalyticsEventType::RATING_DISLIKE_GAME);
    dispatcher->Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
}

void RateUsPopupResultCommand::AskForRating() {
    auto& popup = Ask(*world, "lang/message/rate_us/thanks", "lang/message/rate_us/request");
    popup.SetButtonTerm("lang/message/rate_us/rate");
    popup.SetNoButtonTerm("lang/message/rate_us/later");
    popup.onConfirm.AddListener(this, [this] { dispatcher->Dispatch(LobbyButtonEvent::RATE_REACTION, RateLink(*world)); });
    popup.onDismiss.AddListener(this, [this] { dispatcher->Dispatch(LobbyButtonEvent::RATE_REACTION, std::string()); });
}

void RateReactionCommand::Execute() {
    const auto& link = Data<std::string>();
    if (config->client == ClientPlatform::IOS) return dispatcher->Dispatch(AppEvent::IOS_REVIEW, link);
    if (config->client == ClientPlatform::GOOGLE_PLAY) return dispatcher->Dispatch(AppEvent::GOOGLE_PLAY_REVIEW);
    analytics->Track(link.empty() ? AnalyticsEventType::RATING_CANCEL_STORE : AnalyticsEventType::RATING_GOTO_STORE);
    if (!link.empty()) world->System<WebService>().OpenUrl(link);
}

// --- Dialogs of the stores

void GooglePlayReviewCommand::Execute() { review->Prepare({this, &GooglePlayReviewCommand::OnReady}); }

void GooglePlayReviewCommand::OnReady(const bool& isReady) {
    if (isReady) review->Show();
}

void IosReviewCommand::Execute() {
    backend->Log("Rate_Flow", {{"rating_step", "Rating flow iOS native check"}}, BackendLogType::INFO);
}

} // namespace pino
