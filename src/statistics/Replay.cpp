/*
 * Opens the replay of a round, either as a page in the browser or as a picture in a popup from
 * which it can be shared. The command builds a signed query and chooses the way; the popup loads
 * the picture and unlocks its share button once it is there. The address is also the key of the
 * picture: the mediator sends it along for sharing and removes the picture by it when the popup
 * goes.
 */
#include "statistics/Replay.h"

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/ImageService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/links/KavrinShare.h"
#include "core/links/WebService.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessageCommands.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/StatisticEvent.h"
#include "profile/Settings.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Fitters.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

// The salt enters the digest but not the query. Order and separators of the digest are fixed, and
// the language goes into it unescaped though the query escapes it; a change to any of these gives
// another secret.
std::string ReplayLink::Query(const std::string& salt) const {
    const std::string secret = Md5(fmt::format("{};{};{};{};{}", roundId, gameId, language, deck, salt));
    return EncodeBase64(
        fmt::format("round_id={}&gameId={}&lang={}&deck={}&secret={}", roundId, gameId, EscapeUrl(language), deck, secret));
}

void OpenReplayCommand::Execute() {
    // Without a base address no link can be built, so an error is reported and nothing opens.
    if (welcome->replayBaseUrl.empty()) return dispatcher->Dispatch(AppEvent::GENERIC_ERROR, AppErrorType::UNKNOWN);
    const int round = Data<int>();
    const ReplayLink link{round, int(AppConfig::gameId), localisation->Language(), int(settings->Deck())};
    const std::string query = link.Query(setup->replaySalt);
    // The two ways ask for different pages with the same query: index.php for the browser,
    // replay.php for the picture in the popup.
    if (!config->IsMobileFlow()) return web->OpenUrl(welcome->replayBaseUrl + "index.php?replay=" + query);
    Library::Make<ReplayPopupView>(TemplateId::POPUP_REPLAY, *world).Init(welcome->replayBaseUrl + "replay.php?replay=" + query, round);
}

void ReplayPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    imageView = Object().GetInChildren<ImageView>();
    imageView->Object().SetActive(false);
    // Connected before Init starts the loading, so that even an immediate answer is heard.
    imageView->onImageLoaded.AddListener(this, &ReplayPopupView::OnLoaded);
    imageView->onImageFailed.AddListener(this, &ReplayPopupView::OnFailed);
    auto& shareButton = RequireChild(Object(), "Button_Share").Require<KavrinButton>();
    shareButton.SetInteractable(false); // until there is a picture
    shareButton.onLinkClick.AddListener(this, [this] { onShare.Dispatch(); });
}

void ReplayPopupView::Init(const std::string& anUrl, int roundId) {
    url = anUrl;
    // Nothing is loaded for an empty address, and the share button stays locked.
    if (url.empty()) return;
    SetLabelTerm(Object(), "Text_Subline", "lang/stats_user/replay_of", {roundId});
    imageView->Init(url);
}

void ReplayPopupView::OnLoaded() {
    // The frame takes the shape of the picture, known only now: 800 by 600 gives a ratio of 1.33.
    // The waiting sign is required and then destroyed, so this can run once for a popup.
    const Vec2 size = imageView->Object().Require<Image>().GetSprite()->size;
    RequireChild(Object(), "Viewport").GetInChildren<AspectRatioFitter>()->SetRatio(size.x / size.y);
    RequireChild(Object(), "Cycle").Destroy();
    RequireChild(Object(), "Button_Share").Require<KavrinButton>().SetInteractable(true);
}

// The message goes up first, as it needs the world of the object that is then destroyed.
void ReplayPopupView::OnFailed() {
    ShowError(GetWorld(), "lang/stats_user/no_replay");
    Object().Destroy();
}

void ReplayPopupMediator::OnInstantiate() {
    BecomePage();
}

void ReplayPopupMediator::UpdateListeners(bool toAdd) { view->onShare.UpdateListener(toAdd, this, &ReplayPopupMediator::OnShare); }

void ReplayPopupMediator::OnShare() { dispatcher->Dispatch(StatisticEvent::SHARE_REPLAY, view->Url()); }

// Nobody looks at it twice.
void ReplayPopupMediator::OnRemove() { images->Remove(view->Url()); }

void ShareReplayCommand::Execute() {
    // Looks the picture up by its address instead of loading it again; if it is no longer held,
    // nothing is shared.
    if (const SpritePtr picture = images->GetSprite(Data<std::string>()))
        share->Share(PixelsOf(*picture), localisation->Translate("game/links/homepage"));
}

} // namespace pino
