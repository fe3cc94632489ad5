#include "lobby/start/RatePopups.h"

#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/links/WebService.h"
#include "core/popups/MessagePopupView.h"
#include "events/LobbyButtonEvent.h"
#include "integrations/analytics/IAnalyticsService.h"

namespace pino {

namespace {

std::string_view StoreOf(ClientPlatform client) {
    switch (client) {
    case ClientPlatform::GOOGLE_PLAY:
    case ClientPlatform::STANDALONE:
    case ClientPlatform::DESKTOP: return "gp";
    case ClientPlatform::AMAZON: return "amazon";
    case ClientPlatform::IOS: return "ios";
    case ClientPlatform::WINSTORE: return "uwp";
    case ClientPlatform::HUAWEI: return "huawei";
    default: return "";
    }
}

MessagePopupView& Ask(World& world, const char* headline, const char* question) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::YES_NO, IconType::STARS, headline, question);
    return popup;
}

} // namespace

std::string RateLink(World& world) {
    const std::string_view store = StoreOf(world.System<AppConfig>().client);
    return store.empty() ? "" : world.System<Localisation>().Translate("game/links/rate/" + std::string(store));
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
    analytics->Track(link.empty() ? AnalyticsEventType::RATING_CANCEL_STORE : AnalyticsEventType::RATING_GOTO_STORE);
    if (!link.empty()) world->System<WebService>().OpenUrl(link);
}

} // namespace pino
