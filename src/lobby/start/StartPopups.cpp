/*
 * Chooses and opens the popups that greet the player in the lobby. Look gathers settings, cookies,
 * login, rooms and the service's wishes into a StartSituation, DecideStartPopups makes a list of
 * it without touching anything else, and Show opens the popups in that order. At most two come
 * out: one from the group that is tried each time and one from the group for those back from a
 * table. Show also sets some of the marks that Look reads the next time, which keeps popups meant
 * for one showing from coming back.
 */
#include "lobby/start/StartPopups.h"

#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/TableEvents.h"
#include "game/table/GameConfig.h"
#include "game/table/GameModel.h"
#include "lobby/start/RatePopups.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "protocol/ServerCommandTypes.h"
#include "ui/OtherGames.h"

namespace pino {

namespace {

// Counted in rounds played: the tutorial is offered up to 29, the rating from 10 on, the like from
// 20 on.
constexpr int tutorialRounds = 30, ratingRounds = 10, likeRounds = 20;
// Compared with <=, so on day 25 nobody is asked yet, on day 26 he may be.
constexpr int daysBetweenRatings = 25;
constexpr const char* rewardLink = "rewardLinkId";

} // namespace

// The order within each else chain is the priority. Say someone comes back from a table with a win
// and 25 rounds, may choose a deck, was asked for a rating lately and can like the page; nothing
// ranks before the deck. The first chain gives DECK, the second skips RATING and gives LIKE.
std::vector<StartPopup> DecideStartPopups(const StartSituation& s) {
    // A reward link gets through on other screens too, since the player came for it by his link.
    if (s.isElsewhere && !s.hasRewardLink) return {};
    std::vector<StartPopup> popups;
    if (s.hasRewardLink) popups.push_back(StartPopup::REWARD_LINK);
    else if (s.asksForTutorial && s.roundsPlayed < tutorialRounds) popups.push_back(StartPopup::TUTORIAL);
    else if (s.mustTrain) popups.push_back(StartPopup::TRAINING);
    else if (!s.hasDeck) popups.push_back(StartPopup::EXPIRED_DECK);
    else if (s.mayChooseDeck && s.roundsPlayed > 0) popups.push_back(StartPopup::DECK);
    else if (s.isNewAccount) popups.push_back(StartPopup::INVITATION);

    // isElsewhere is tested once more, because a reward link has passed the test above; it then
    // stays the only popup.
    if (!s.isBack || s.isElsewhere) return popups;
    if (s.hasWon && s.canRate && !s.wasAsked && s.roundsPlayed >= ratingRounds) popups.push_back(StartPopup::RATING);
    else if (s.hasWon && s.canLike && s.roundsPlayed >= likeRounds) popups.push_back(StartPopup::LIKE);
    else if (s.canSeeGames) popups.push_back(StartPopup::MORE_GAMES);
    return popups;
}

// The last condition for MORE_GAMES is a random draw, so two calls in the same state can differ.
StartSituation CreateStartPopupCommand::Look() const {
    // The key in the inventory, "deck3" for the value 3. An item the inventory does not know
    // counts as usable below; only a known one that is not available makes the deck an expired
    // one.
    const std::string deck = "deck" + std::to_string(int(settings->Deck()));
    const auto daysSinceRating =
        std::chrono::floor<std::chrono::days>(world->GetClock().Now() - cookies->GetDate(CookieType::RATE_DATE)).count();
    // A text that is no version leaves this empty, and then only the date and APP_LIKE decide
    // whether he was asked.
    const auto ratedVersion = Version::Parse(cookies->GetString(CookieType::RATE_VERSION));
    const bool hasStore = config->IsMobileFlow() || config->client == ClientPlatform::WINSTORE;
    // The term counts as a page only if its translation contains "http"; without that canLike
    // stays false.
    const std::string page = world->System<Localisation>().Translate("lang/games/pinochle/fb");
    return {
        .roundsPlayed = user->RoundsPlayed(),
        .isElsewhere = rooms->previousRoom == RoomType::SLOTS || screens->Screen() != AppScreen::MENU,
        .hasRewardLink = config->deepLinkQuery.contains(rewardLink),
        .asksForTutorial = !settings->HidesTutorialQuestion(),
        .mustTrain = config->autoGameStart || (user->RoundsPlayed() == 0 && game->requiresTrainingMatch),
        .hasDeck = inventory->GetItem(deck) == nullptr || inventory->IsAvailable(deck),
        .mayChooseDeck = Library::Has(TemplateId::POPUP_DECKS, *world) && !cookies->GetBool(CookieType::FIRST_LOGIN) &&
                         !cookies->GetBool(CookieType::DECK_SELECTED),
        .isNewAccount = login->firstAccountLogin,
        .isBack = rooms->currentRoom == RoomType::LOBBY && IsGameRoom(rooms->previousRoom),
        .hasWon = table->lastTableData.rankedFirst,
        .canRate = hasStore && welcome->popups.rateUs == 1 && !RateLink(*world).empty(),
        .wasAsked = !cookies->GetBool(CookieType::APP_LIKE) || daysSinceRating <= daysBetweenRatings ||
                    (ratedVersion && *ratedVersion >= Version::OfThisProgram()),
        .canLike = login->loginType != LoginType::ANONYMOUS && !cookies->GetBool(CookieType::FB_LIKE) &&
                   page.find("http") != page.npos,
        .canSeeGames = !cookies->GetBool(CookieType::GAMES_SUGGESTED) && config->client != ClientPlatform::STEAM &&
                       !OtherGames(world->System<Localisation>()).empty() &&
                       random->Unit() < welcome->popups.moreGamesProbability,
    };
}

void CreateStartPopupCommand::Execute() {
    // Look runs once, before the first Show, because Show changes what it reads: cookies and
    // firstAccountLogin.
    for (const StartPopup popup : DecideStartPopups(Look())) Show(popup);
}

void CreateStartPopupCommand::Show(StartPopup which) {
    // Gives back the popup itself, so that a case can still add a listener or a link to it.
    const auto tell = [&](MessagePopupMode mode, IconType icon, const char* headline, const char* message) -> auto& {
        return ShowMessagePopup(*world, mode, icon, headline, message);
    };
    switch (which) {
    case StartPopup::REWARD_LINK:
        // at() finds its key, because REWARD_LINK is only chosen when the query contains it.
        return dispatcher->Dispatch(AppEvent::DEEP_LINK, config->deepLinkQuery.at(rewardLink));
    case StartPopup::TUTORIAL: return dispatcher->Dispatch(LobbyEvent::TUTORIAL_POPUP); // the welcome asks
    case StartPopup::TRAINING:
        tell(MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/welcome", "lang/message/misc/start_training")
            .onConfirm.AddListener(this, [this] { dispatcher->Dispatch(GameEvent::START, ServerCommandTypes::JOIN_TRAINING); });
        return;
    case StartPopup::EXPIRED_DECK:
    case StartPopup::DECK:
        dispatcher->Dispatch(AppEvent::DECK_SELECTED); // the game's own
        // DECK is only chosen when this template exists, but EXPIRED_DECK may come without it;
        // then the message alone tells him.
        if (Library::Has(TemplateId::POPUP_DECKS, *world)) Library::Instantiate(TemplateId::POPUP_DECKS, *world);
        if (which == StartPopup::EXPIRED_DECK)
            tell(MessagePopupMode::OKAY, IconType::HOURGLASS, "lang/generic/info", "lang/lobby/select_deck/expired");
        return;
    case StartPopup::INVITATION:
        login->firstAccountLogin = false; // once is enough, however often he comes from a game
        return dispatcher->Dispatch(LobbyButtonEvent::INVITE_FRIENDS);
    case StartPopup::RATING: return dispatcher->Dispatch(LobbyEvent::RATE_POPUP);
    case StartPopup::LIKE:
        tell(MessagePopupMode::YES_NO, IconType::FBLIKE, "lang/message/like_us/headline", "lang/message/like_us/subline")
            .SetLink(world->System<Localisation>().Translate("game/links/fb_like"));
        // Marked on showing, not on a yes: whoever declines is not asked again either. MORE_GAMES
        // does the same.
        return cookies->SetBool(CookieType::FB_LIKE, true);
    case StartPopup::MORE_GAMES:
        dispatcher->Dispatch(LobbyEvent::MORE_GAMES_POPUP);
        return cookies->SetBool(CookieType::GAMES_SUGGESTED, true);
    }
}

} // namespace pino
