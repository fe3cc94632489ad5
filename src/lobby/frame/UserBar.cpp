/*
 * Shows the player's own data in the lobby's frame: name, chips, stars, trust and premium time,
 * and beside it how much company there is. The mediators hold no copies; at each event they write
 * everything anew from KavrinUser. Premium time has no event for its passing, so the view and its
 * tooltip count in routines of their own. The numbers of players and tables are polled from the
 * server in OnFrame.
 */
#include "lobby/frame/UserBar.h"

#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/text/Numbers.h"
#include "core/text/Times.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/PremiumTour.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "events/SlotmachineEvent.h"
#include "events/UserEvent.h"
#include "lobby/screens/LobbyPages.h"
#include "runtime/World.h"
#include "ui/ChipsCounterView.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

namespace {

// Where there is a place for it.
void ShowTrust(const SceneObject& place, const KavrinUser& user) {
    if (SceneObject* text = place.FindDeepChild("Text_Trust")) SetLabelText(*text, std::to_string(user.TrustInPercent()) + "%");
}

} // namespace

void UserBarMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &UserBarMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &UserBarMediator::Refresh); // a part of the name
}

void UserBarMediator::Refresh() {
    ShowPlayer(Object(), user->Info());
    ShowTrust(Object(), *user);
}

void WalletMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &WalletMediator::Refresh);
    dispatcher->UpdateListener(toAdd, UserEvent::CHIPS_CHANGED, this, &WalletMediator::Refresh);
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::ANIMATION_OVER, this, &WalletMediator::Refresh);
}

void WalletMediator::Refresh() {
    // A balance below zero is shown as 0.
    RequireChild(Object(), "Text_Chips").Require<ChipsCounterView>().SetChips(std::max(user->Chips(), 0));
}

void PlayerStatusMediator::OnRegister() {
    // What is known is shown at once; USER_CHANGED draws it again when the data changes.
    Refresh();
    dispatcher->Dispatch(ProfileEvent::UPDATE_REQUEST); // the last table may have changed it
}

void PlayerStatusMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &PlayerStatusMediator::Refresh);
}

void PlayerStatusMediator::Refresh() {
    RequireChild(Object(), "Container_Stars").Require<SkillRatingView>().SetStars(StarsOf(int(user->skill)));
    ShowTrust(Object(), *user);
}

// --- Premium time

void PremiumView::Init(const KavrinUser& aUser) {
    // Only the address is kept, so the user must live as long as this view counts.
    user = &aUser;
    OnShown();
}

void PremiumView::OnShown() {
    // This runs from Init, whenever the view is shown and on PREMIUM_CHANGED. Without the stop a
    // second counter would run beside the first. Before Init there is no user and nothing to
    // count.
    StopRoutines();
    if (user) StartRoutine(KeepCounting());
}

Routine PremiumView::KeepCounting() {
    for (;;) {
        UpdatePremium();
        const double left = user->PremiumLeft();
        // More than 120 seconds are counted by the minute, the rest by the second: 150 waits 60,
        // and at 90 the steps are of 1. Since 121 leads to 61, the seconds start with at least a
        // minute left. With none left the loop goes on, once a minute.
        co_await RealSeconds(left > 0 && left <= 120 ? 1 : 60); // also those that the machine slept
    }
}

void PremiumView::UpdatePremium() {
    const bool isSubscribed = user->Subscription().hasSubscription;
    const double left = user->PremiumLeft();
    // The effect is on for a subscription as well as for bought time, but the subscription decides
    // the text: it is shown without a countdown even if time is left.
    RequireChild(Object(), "PremiumFX").SetActive(isSubscribed || left > 0);
    if (isSubscribed) return SetLabelTerm(Object(), "Text_Premium", "lang/generic/premium_active_simple");
    if (left <= 0) return SetLabelTerm(Object(), "Text_Premium", "lang/generic/premium");
    const Term shown = ToTimeLeft(left);
    SetLabelTerm(Object(), "Text_Premium", shown.key, {*shown.number});
}

void PremiumMediator::UpdateListeners(bool toAdd) {
    // Whatever is left now, the seconds may count from here on.
    dispatcher->UpdateListener(toAdd, UserEvent::PREMIUM_CHANGED, view, &PremiumView::OnShown);
    // Only writes the text anew; the running count keeps its pace.
    dispatcher->UpdateListener(toAdd, UserEvent::SUBSCRIPTION_CHANGED, view, &PremiumView::UpdatePremium);
}

// The shop opens only if all three conditions hold. A player without premium gets the tour
// everywhere, and one with premium gets it on Google Play or where there is no shop page.
void PremiumButtonCommand::Execute() {
    if (user->HasPremium() && config->client != ClientPlatform::GOOGLE_PLAY && HasPage(*world, AppScreen::SHOP))
        return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::PREMIUM);
    dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::PREMIUM_BUTTON, PremiumTourType::PROFILE_ACCESS});
}

void PremiumTooltipCreatorView::OnInstantiate() {
    TooltipCreatorView::OnInstantiate();
    Init("lang/tooltips/premium_headline", {}, TemplateId::PREMIUM_TOOLTIP);
}

void PremiumTooltipCreatorView::Fill(SceneObject& made) {
    TooltipCreatorView::Fill(made);
    // The creator has to stand below a PremiumView, whose user it takes. Before that view's Init
    // the tooltip stays without a countdown.
    if (const KavrinUser* user = Object().GetInParents<PremiumView>()->User()) made.Require<PremiumTooltipView>().Init(*user);
}

// The time left is read anew at each step, so delays between the steps do not add up. If none is
// left at the start, the tooltip goes without having written anything.
Routine PremiumTooltipView::KeepCounting(const KavrinUser* user) {
    for (double left; (left = user->PremiumLeft()) > 0 && !user->Subscription().hasSubscription; co_await Seconds(1))
        SetLabelText(Object(), "Text_Content", WriteSpan(left, SpanFormat::ALL));
    Object().Destroy(); // it is over, or a subscription prolongs it
}

// --- Company

static Routine Pause() { co_await Seconds(1); }

void RoomVariablesView::OnFrame() {
    // The server is tested for null before it is asked anything. While the pause runs nothing is
    // compared, so the text changes at most once a second, and a change in that time is found
    // afterwards.
    if (!server || RoutineRunner::IsRunning(pause) || !server->IsConnected() || server->RoomName() != "lobby") return;
    const std::pair counts{server->UserCount(), server->TableCount()};
    // The test for negative counts comes first, so they never replace the last pair shown. From
    // 120 and 30 to 121 and 30 the text is written; an equal pair returns without starting a
    // pause.
    if (std::min(counts.first, counts.second) < 0 || counts == std::exchange(shown, counts)) return;
    pause = StartRoutine(Pause());
    SetLabelTerm(Object(), "Text_Players", "lang/lobby/company", {counts.first, counts.second});
}

} // namespace pino
