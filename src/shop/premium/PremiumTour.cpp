/*
 * Shows the tour of premium advantages and, on one of its pages, rules that change in turn. The
 * command makes the popup and decides from room, subscription and platform how it may speak of
 * prices. The popup remembers the page its pager reports and hands it out when the tour ends; the
 * mediator tracks that end and leads to the shop. The rules view works apart from this, with a
 * routine of its own that is started anew whenever the view is shown.
 */
#include "shop/premium/PremiumTour.h"

#include <cmath>

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "game/table/GameConfig.h"
#include "game/table/ShowRule.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/pickers/Pager.h"

namespace pino {

void PremiumTourPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    SetLabelTerm(Object(), "Text_Popup_Subheadline", "lang/premium_tour/subheadline", {Term{"game/title"}});
    OnClick(*this, "Button_Prices", &PremiumTourPopupView::OnClickToShop);
    pager = Object().GetInChildren<Pager>();
    // Listens before the first page is set, so that no change of page is missed.
    pager->onPageChanged.AddListener(this, &PremiumTourPopupView::OnPageChanged);
    pager->SetPage(0);
}

void PremiumTourPopupView::Init(PremiumTourType tourPage, bool noStoreLink, bool googleSubscriptionActive) {
    // The value of the type is the index of the page: the order of PremiumTourType and that of the
    // pager's pages must agree.
    pager->SetPage(int(tourPage));
    // The button needs both flags to be false. If both are true, the explanation and the text are
    // shown together, without a button.
    RequireChild(Object(), "Button_Prices").SetActive(!googleSubscriptionActive && !noStoreLink);
    RequireChild(Object(), "Container_Google_Play_Explanation").SetActive(googleSubscriptionActive);
    RequireChild(Object(), "Text_Prices").SetActive(noStoreLink);
}

// With a mouse the arrows are enough.
bool PremiumTourPopupView::OnBeginDrag(const PointerEvent& event) {
    const Vec2 moved = event.position - event.pressPosition;
    // Only a move that is more sideways than upright counts: (30, 10) does, (10, 30) and (20, 20)
    // do not.
    return GetWorld().System<Screen>().IsMobile() && std::abs(moved.x) > std::abs(moved.y);
}

// A finger that slips on an arrow turns nothing, least of all the wrong way.
void PremiumTourPopupView::OnEndDrag(const PointerEvent& event) {
    const float way = event.position.x - event.pressPosition.x;
    // From x = 300 to x = 100 the way is -200: if that is longer than the sweep length, the next
    // page to the right comes. A longer swipe still turns one page.
    if (std::abs(way) > GetWorld().System<Input>().SweepLength()) way < 0 ? pager->CycleRight() : pager->CycleLeft();
}

void PremiumTourPopupView::OnClickToShop() {
    onToShopButtonClicked.Dispatch();
    onPremiumToShop.Dispatch({.page = page, .toShop = true});
    // Not through OnClickClose, which would report a second end, with toShop = false.
    Object().Destroy();
}

void PremiumTourPopupView::OnClickClose() {
    onPremiumToShop.Dispatch({.page = page, .toShop = false});
    BasePopupView::OnClickClose();
}

void PremiumTourPopupMediator::UpdateListeners(bool toAdd) {
    view->onToShopButtonClicked.UpdateListener(toAdd, this, &PremiumTourPopupMediator::OnToShop);
    view->onPremiumToShop.UpdateListener(toAdd, this, &PremiumTourPopupMediator::OnEnd);
    dispatcher->UpdateListener(toAdd, ProfileEvent::LOGOUT, this, &PremiumTourPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &PremiumTourPopupMediator::OnLobby);
}

// One from a table would still send him here for the prices.
void PremiumTourPopupMediator::OnLobby() {
    // Init shows this text just when there was no way to the shop, so it serves as the memory of
    // that. A tour with the button stays open.
    if (RequireChild(Object(), "Text_Prices").IsActive()) Leave();
}

void PremiumTourPopupMediator::OnToShop() {
    dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::PREMIUM);
}

void PremiumTourPopupMediator::OnEnd(const PremiumTourData& data) {
    analytics->Track(data.toShop ? AnalyticsEventType::PREMIUM_TOUR_SHOP : AnalyticsEventType::PREMIUM_TOUR_ABORT,
                     {{TrackingGenericParameter::PAGE, EnumValue(data.page).Member()}});
}

void PremiumTourPopupCommand::Execute() {
    auto& popup = Library::Make<PremiumTourPopupView>(TemplateId::POPUP_PREMIUM_TOUR, *world);
    const auto* data = FindData<PremiumTourData>();
    // Where he waits for a game, or plays one, there is no shop.
    const bool isBusy = IsAwayFromLobby(rooms->currentRoom) || world->Find("POPUP_QUICKJOIN");
    const bool isSubscribed = user->Subscription().hasSubscription && config->client == ClientPlatform::GOOGLE_PLAY;
    popup.Init(data ? data->page : PremiumTourType::SOCIAL_AREA, isBusy, isSubscribed);
    // Opened without data, the tour begins at SOCIAL_AREA and its start is not tracked; its end
    // still is, by the mediator.
    if (!data) return;
    analytics->Track(AnalyticsEventType::PREMIUM_TOUR_START, {{TrackingGenericParameter::FROM, EnumValue(data->from).Member()},
                                                              {TrackingGenericParameter::PAGE, EnumValue(data->page).Member()}});
}

// --- Rules

void PremiumTourRulesMediator::OnRegister() { view->Init(config->ruleOrder); }

void PremiumTourRulesView::Init(std::vector<PinoRule> newOrder) {
    order = std::move(newOrder);
    for (SceneObject* place : Object().Children()) ShowRule(*place, GetNextRule());
    OnShown();
}

// The counter runs on over all places and is not set back. With three rules and two places, the
// places begin with 0 and 1; then the first gets 2 and the second 0.
PinoRule PremiumTourRulesView::GetNextRule() { return order[next++ % order.size()]; }

void PremiumTourRulesView::OnShown() {
    // Otherwise each showing would add another loop that changes the same places.
    StopRoutines();
    // One may have been on its way out when another popup came before the tour.
    for (SceneObject* place : Object().Children()) {
        Tweens(*place).Cancel();
        place->Require<Group>().SetAlpha(1);
    }
    if (!order.empty()) StartRoutine(ShowInTurn());
}

// Has no end of its own: it runs until OnShown stops it or the view's routines end. The places
// take turns, so one keeps its rule while the others wait for theirs.
Routine PremiumTourRulesView::ShowInTurn() {
    constexpr double fade = 0.25;
    for (;;)
        for (SceneObject* place : Object().Children()) {
            const double letters = double(CountCharacters(RequireChild(*place, "Text_Description").Require<Text>().GetText()));
            // 80 characters stay for 2 + 80 / 16 = 7 seconds.
            co_await Seconds(2 + letters / 16); // or nobody gets to its end
            // Awaited, so that the rule is exchanged while nobody sees it. The fade back in is
            // not: the next wait of at least 2 seconds covers its 0.25.
            co_await Tweens(*place).Fade(0, fade).End();
            ShowRule(*place, GetNextRule());
            Tweens(*place).Fade(1, fade);
        }
}

} // namespace pino
