/*
 * Leads from the question whether the player likes the game to the store or to a report. The
 * question popup dispatches RATE_ANSWER; a yes opens the second popup, a no is kept in the cookies
 * and opens the user reporting. The second popup dispatches RATE_REACTION with the store's link,
 * or an empty one when it is closed, and from there either a dialog of the store or its page
 * follows.
 */
#include "lobby/start/RatePopups.h"

#include <nlohmann/json.hpp>

#include "connection/backend/IBackend.h"
#include "connection/preferences/CookieService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/links/Links.h"
#include "core/links/WebService.h"
#include "core/popups/NewsService.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/store/IStoreReview.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// An empty term is passed on untranslated, so that callers can test the link for empty; the start
// popups then offer no rating.
std::string RateLink(World& world) {
    const std::string term = RateLinkTerm(world.System<AppConfig>().client);
    return term.empty() ? "" : world.System<Localisation>().Translate(term);
}

// Whoever closes it without an answer is not asked again soon either.
void RateUsPopupCommand::Execute() {
    // CreateStartPopupCommand::Look reads date and version back: it does not ask within 25 days,
    // nor again for the same version.
    cookies->SetDate(CookieType::RATE_DATE, world->GetClock().Now());
    cookies->SetString(CookieType::RATE_VERSION, Version::OfThisProgram().ToString());
    Library::Instantiate(TemplateId::POPUP_RATEUS_QUESTION, *world);
    analytics->Track(AnalyticsEventType::RATING_SHOW_QUESTION);
}

void RateUsQuestionPopupView::OnInstantiate() {
    PopupView::OnInstantiate();
    for (const auto& [name, isYes] : {std::pair("Button_Yes", true), std::pair("Button_No", false)})
        OnClick(*this, name, [this, isYes = isYes] {
            if (Object().IsDying()) return; // one answer only
            dispatcher->Dispatch(LobbyButtonEvent::RATE_ANSWER, isYes);
            OnClickClose();
        });
}

// The evaluation expects it after each answer, too.
void RateUsQuestionPopupView::OnClickClose() {
    // The check stands before the base call, so that a popup that is already dying is not tracked
    // a second time.
    if (!Object().IsDying()) analytics->Track(AnalyticsEventType::RATING_CANCEL_QUESTION);
    PopupView::OnClickClose();
}

void RateUsPopupResultCommand::Execute() {
    if (Data<bool>()) {
        analytics->Track(AnalyticsEventType::RATING_LIKE_GAME);
        Library::Instantiate(TemplateId::POPUP_RATEUS, *world);
        return;
    }
    // Look takes a false value as already asked, so after a no the question stays away as long as
    // this is kept.
    cookies->SetBool(CookieType::APP_LIKE, false);
    analytics->Track(AnalyticsEventType::RATING_DISLIKE_GAME);
    dispatcher->Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
}

void RateUsPopupView::OnInstantiate() {
    PopupView::OnInstantiate();
    RequireChild(Object(), "Button_Rate").Require<KavrinButton>().onLinkClick.AddListener(this, [this] { React(RateLink(GetWorld())); });
}

// Both ways out meet here: the button brings the link, closing brings an empty one. The base's
// OnClickClose is named outright, because the override of this class calls React and the two would
// call each other without end.
void RateUsPopupView::React(const std::string& link) {
    if (Object().IsDying()) return;
    PopupView::OnClickClose();
    dispatcher->Dispatch(LobbyButtonEvent::RATE_REACTION, link);
}

void RateReactionCommand::Execute() {
    const auto& link = Data<std::string>();
    // These two clients return before the tracking, so the store events below count only the
    // others. An empty link does not stop them either.
    if (config->client == ClientPlatform::IOS) return dispatcher->Dispatch(AppEvent::IOS_REVIEW, link);
    if (config->client == ClientPlatform::GOOGLE_PLAY) return dispatcher->Dispatch(AppEvent::GOOGLE_PLAY_REVIEW);
    analytics->Track(link.empty() ? AnalyticsEventType::RATING_CANCEL_STORE : AnalyticsEventType::RATING_GOTO_STORE);
    if (!link.empty()) world->System<WebService>().OpenUrl(link);
}

// --- Dialogs of the stores

void GooglePlayReviewCommand::Execute() { review->Prepare({this, &GooglePlayReviewCommand::OnReady}); }

// The store may answer after the player has left for a table; then the dialog is dropped.
void GooglePlayReviewCommand::OnReady(const bool& isReady) {
    if (isReady && news->IsInLobby()) review->Show();
}

void IosReviewCommand::Execute() {
    backend->Log("Rate_Flow", {{"rating_step", "Rating flow iOS native check"}}, BackendLogType::INFO);
}

} // namespace pino
