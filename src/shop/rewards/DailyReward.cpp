/*
 * Holds the day's login reward back from the balance, shows it in a popup with one or two chests,
 * and books it when the player takes it. The shared state is loginRewardLevel in WelcomeData:
 * above zero there is something to take, and ReAddDailyRewardChipsCommand sets it back to zero.
 * The view raises signals, the mediator turns them into dispatcher events, and a paid video comes
 * back through OnPaid. Taking can be announced twice for one popup, so it is the level that
 * prevents a second booking.
 */
#include "shop/rewards/DailyReward.h"

#include "core/assets/Library.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/TimeShown.h"
#include "core/text/Icons.h"
#include "core/text/Times.h"
#include "core/views/PopupContainer.h"
#include "events/AdEvent.h"
#include "events/LobbyEvent.h"
#include "events/ProductCategory.h"
#include "events/RewardEvent.h"
#include "events/ShopEvent.h"
#include "runtime/World.h"
#include "runtime/draw/Sprites.h"
#include "runtime/motion/Animator.h"
#include "shop/rewards/RewardedVideo.h"
#include "ui/ChipsCounterView.h"
#include "ui/Labels.h"
#include "ui/LobbyUIReferences.h"
#include "ui/OnClick.h"
#include "ui/ParticleToCanvas.h"
#include "wiring/BaseContext.h"

namespace pino {

// --- The balance

// The service tells of a reward once. Whoever loses the connection or ends the program before he has taken it finds it at
// his next login of that day.
void RemoveDailyRewardChipsCommand::Execute() {
    auto& reward = welcome->dailyReward;
    const auto date = std::chrono::sys_days(LocalDate(world->GetClock().Now()));
    // Ten times the day number leaves room for the level, so one cookie holds both. Day 20000 with
    // level 3 is kept as 200003: later that day the difference is 3, a day later it is -7 and the
    // reward has lapsed. This needs no more than ten reward days, or a high level would read as a
    // low one of the next day.
    const int today = 10 * int(date.time_since_epoch().count()), untaken = cookies->GetInt(CookieType::UNTAKEN_REWARD) - today;
    // A level from the service wins over the cookie and replaces it; the cookie is read back just
    // when the service sends none.
    if (reward.loginRewardLevel > 0) cookies->SetInt(CookieType::UNTAKEN_REWARD, today + reward.loginRewardLevel);
    else if (untaken > 0 && untaken <= reward.days) reward.loginRewardLevel = untaken;
    // Comes last, so that a level restored from the cookie is held back like a fresh one.
    welcome->HoldDailyReward(*user);
}

void ReAddDailyRewardChipsCommand::Execute() {
    auto& reward = welcome->dailyReward;
    // Closing the popup after a paid video asks a second time; by then the level is zero and it
    // ends here.
    if (reward.loginRewardLevel < 1) return;
    // Booked while the level still stands, since it is cleared right after.
    analytics->Track(AnalyticsEventType::VIRTUAL_CASHFLOW_EARN,
                     Cashflow("REWARD", reward.GetDailyRewardTotal(user->HasPremium()), "REWARD"));
    reward.loginRewardLevel = 0; // once for each login
    // Zero lies far below today's number, so the difference is negative and the next login
    // restores nothing.
    cookies->SetInt(CookieType::UNTAKEN_REWARD, 0);
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
}

void DailyRewardPopupCommand::Execute() {
    if (const int* day = FindData<int>()) {
        // A day outside the ladder is drawn to its ends; with 0 no popup appears, because Show
        // stops below level 1.
        welcome->dailyReward.loginRewardLevel = std::clamp(*day, 0, WelcomeData::DailyReward::days);
        if (user->RoundsPlayed() == 0) user->SetRoundsPlayed(1);
    }
    StartRoutine(Show());
}

Routine DailyRewardPopupCommand::Show() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    // Checked after the wait, as the context may have ended or the reward been taken during those
    // two frames.
    if (Context().IsDestroyed() || welcome->dailyReward.loginRewardLevel < 1) co_return;
    Library::Instantiate(TemplateId::POPUP_DAILY_REWARD_VIDEO, *world);
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
}

// --- The chests

void DailyRewardChestView::OnInstantiate() {
    ChestView::OnInstantiate();
    // Unlike the gift box there is no countdown: the chest can be opened from the start.
    animator->Play("Shop_Gift_Ready_Anim");
}

// By a message in front of it: it comes back as it was.
void DailyRewardChestView::OnHidden() { animator->Play(animator->State(), animator->IsPlaying() ? 0 : 1); }

void DailyRewardChestView::OpenGiftBox() {
    // The timer in OpenSoon and the player's touch may both ask for this. The first one wins, and
    // the flag is not set back.
    if (std::exchange(giftOpened, true)) return;
    giftButton->SetInteractable(false);
    animator->Play("Shop_Gift_Open_Animation");
}

void DailyRewardChestView::TriggerGiftToTargetAnimation() {
    for (const KavrinItemPtr& gift : giftDatas) {
        // The start is read from the chest's present place on the screen, so OnClickClose calls
        // this before it hides the popup.
        gift->giftPosition = chestItem->WorldPosition();
        onRewardOpened.Dispatch(gift);
    }
}

void DailyRewardChestMediator::UpdateListeners(bool toAdd) {
    view->onRewardOpened.UpdateListener(toAdd, this, &DailyRewardChestMediator::OnOpened);
}

void DailyRewardChestMediator::OnOpened(const KavrinItemPtr& gift) { dispatcher->Dispatch(RewardEvent::ITEM_RECEIVED, gift); }

// --- A day

void DailyRewardView::Init(int day, int activeDay) {
    const auto& texts = GetWorld().System<Localisation>();
    SetLabelText(Object(), "Text_Day", texts.Translate("lang/lobby/daily_reward/day") + " " + std::to_string(day));
    RequireChild(Object(), "Image_Active").SetActive(day == activeDay);
}

void DailyRewardView::SetAmounts(int chips, int freeSpins) {
    const std::string amount = GetWorld().System<Localisation>().GetCulture().Number(chips);
    // The amount stands in the open and in the claimed look of the tile. Both are filled here, so
    // that SetReward has nothing to do but switch between them.
    for (const char* text : {"Text_Chips", "Text_Chips_Claimed"}) SetLabelText(Object(), text, amount);
    for (const char* image : {"Image_Slotmachine", "Image_Slotmachine_Claimed"})
        RequireChild(Object(), image).SetActive(freeSpins > 0);
}

void DailyRewardView::SetReward(bool claimed) {
    RequireChild(Object(), "Claimed").SetActive(claimed);
    RequireChild(Object(), "Open").SetActive(!claimed);
}

void DailyRewardView::SetLock(bool locked) { RequireChild(Object(), "Lock").SetActive(locked); }

void DailyRewardView::CastFX() {
    if (SceneObject* effect = Library::Instantiate(TemplateId::PARTICLE_CLAIM_DAILY_REWARD, Object())) {
        effect->AddComponent<ParticleToCanvas>();
        effect->Destroy(2); // or it sparks again when a message has covered it
    }
}

// --- The popup

void DailyRewardPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    dailyRewards = RequireChild(Object(), "Container_Infobox").GetAllInChildren<DailyRewardView>();
    baseChest = &RequireChild(Object(), "Container_Open_Gift").Require<DailyRewardChestView>();
    videoChest = &RequireChild(Object(), "Container_Open_Rewarded").Require<DailyRewardChestView>();
    baseChest->onRewardClicked.AddListener(baseChest, &DailyRewardChestView::OpenGiftBox); // who cannot wait
    // Today's tile turns to claimed when the lid has finished opening, not at the touch.
    baseChest->onAnimationComplete.AddListener(this, [this] { SetRewardIcons(true); });
    // A touch on this chest does not open it but asks for the video; OpenVideoChest follows when
    // that is paid.
    videoChest->onRewardClicked.AddListener(this, [this] { onRequestRewardedVideo.Dispatch(); });
    OnClick(*this, "Button_OK", &DailyRewardPopupView::OnClickClose);
    OnClick(*this, "Button_More", &DailyRewardPopupView::OnMore);
}

KavrinItemPtr DailyRewardPopupView::MakeItem(int chips) const {
    auto item = std::make_shared<KavrinItemData>();
    // One picture for each chip, so the amount also decides how long the stream lasts.
    item->giftAmount = chips;
    item->iconSprite = GetWorld().System<Sprites>().Get("icons/icn_chip_64x64");
    item->speed = 0.25;
    item->interval = 0.03;
    return item;
}

void DailyRewardPopupView::WriteChips(const char* text, int chips) {
    SetLabelText(RequireChild(Object(), text), GetWorld().System<Localisation>().GetCulture().Number(chips) + " " + Icon(TextIcon::CHIP));
}

void DailyRewardPopupView::Init(const WelcomeData::DailyReward& reward, bool hasPremium) {
    using Reward = WelcomeData::DailyReward;
    // Kept from 1 up, because day - 1 serves as an index into the tiles.
    day = std::clamp(reward.loginRewardLevel, 1, maxRewards);
    total = reward.GetDailyRewardTotal(hasPremium);
    WriteChips("Text_Login_COUNT", Reward::AtDay(reward.dailyBonusBase, day));
    // Shown as 0 without premium; the tiles and the first line carry the base amount alone.
    WriteChips("Text_Premium_COUNT", hasPremium ? Reward::AtDay(reward.premiumBonusExtra, day) : 0);
    WriteChips("Text_Video_COUNT", 0);
    WriteChips("Text_Total_COUNT", total);
    // Tiles get their day from the order in which they were found, so their order in the template
    // must be that of the days.
    int number = 0;
    for (DailyRewardView* tile : dailyRewards) {
        tile->Init(++number, day);
        tile->SetAmounts(Reward::AtDay(reward.dailyBonusBase, number), Reward::AtDay(reward.freespins, number));
    }
    SetRewardIcons(false);
    RequireChild(Object(), "Container_More").SetActive(!hasPremium);

    const int spins = Reward::AtDay(reward.freespins, day);
    RequireChild(Object(), "Container_Slotmachine").SetActive(spins > 0);
    RequireChild(Object(), "Container_Footerline").SetActive(spins <= 0);
    if (spins > 0) {
        SetLabelTerm(Object(), "Text_Slotmachine", "lang/lobby/daily_reward/freespin_bonus",
                     {Term{"lang/lobby/daily_reward/freespins", spins}});
        // The mediator has to be listening before it calls Init, or the mark on the slot machine
        // is lost.
        onFreespinsReceived.Dispatch();
    }
    balance = GetWorld().System<LobbyUIReferences>().ChipsButton();
    // From here on the counter waits for AnimateToTarget, which comes from the first chip to
    // arrive or from OnDestroyed.
    if (balance) balance->SetAnimationMode(true);
}

void DailyRewardPopupView::OfferVideo(bool isOffered) {
    for (const char* part : {"Container_Open_Rewarded", "Button_Video", "Line_Video"}) RequireChild(Object(), part).SetActive(isOffered);
    SetLabelTerm(Object(), "Text_Popup_Subheadline2",
                 isOffered ? "lang/lobby/daily_reward/description_video" : "lang/lobby/daily_reward/description");
    if (isOffered && Object().IsRunning()) TimeShown::Of(Object()).Restart(); // the other buttons have moved under his finger
}

void DailyRewardPopupView::SetRewardIcons(bool claimed) {
    for (int i = 0; i < static_cast<int>(dailyRewards.size()); ++i) {
        // On day 3 the tiles 1 and 2 are claimed, 3 is open and those from 4 on are locked. With
        // claimed set, tile 3 joins the first two; the locks stay as they are.
        dailyRewards[i]->SetReward(claimed ? i < day : i < day - 1);
        dailyRewards[i]->SetLock(i > day - 1);
    }
    // The number of tiles comes from the template and may be smaller than the day.
    if (claimed && day <= static_cast<int>(dailyRewards.size())) dailyRewards[std::size_t(day - 1)]->CastFX();
}

void DailyRewardPopupView::OnShown() {
    // Once closed, the popup merely waits hidden for its chips; being shown again would bring back
    // a dialog that is finished.
    if (flies) Object().Destroy(); // he has opened and closed something else
    else StartRoutine(OpenSoon());
}

Routine DailyRewardPopupView::OpenSoon() {
    co_await Seconds(1);
    baseChest->OpenGiftBox();
}

void DailyRewardPopupView::OpenVideoChest() {
    // Lets OnClickClose send chips from the second chest too.
    isVideoPaid = true;
    videoChest->OpenGiftBox();
    WriteChips("Text_Video_COUNT", total); // it holds as much as the first one
    // With 500 in the first chest the video line says 500 and the total 1000.
    WriteChips("Text_Total_COUNT", 2 * total);
    SetLabelTerm(Object(), "Text_Popup_Subheadline2", "lang/lobby/daily_reward/description");
    RequireChild(Object(), "Button_Video").Require<RewardedVideoButtonView>().SetSeen();
}

// The chips leave their chests while the popup goes; the first one that arrives brings the balance up to date. What waits behind
// the popup would cover them: until they are there, or most of thousands, its place stays taken.
void DailyRewardPopupView::OnClickClose() {
    constexpr double longestWait = 5;
    const SceneObject* target = GetWorld().System<LobbyUIReferences>().Find("chipsButton");
    // Without a counter to fly to, or without chips, it closes in the ordinary way. So does a
    // second call while the chips are under way.
    if (flies || !target || total <= 0) return BasePopupView::OnClickClose();
    flies = true;
    double flight = 0; // both fly at the same time
    for (DailyRewardChestView* chest : {baseChest, videoChest}) {
        if (chest == videoChest && !isVideoPaid) continue;
        // Each chest needs an item of its own: the start position is stored in it, and a shared
        // one would carry the place of the last chest.
        const KavrinItemPtr item = MakeItem(total);
        item->target = target;
        // The listener belongs to the counter and not to the popup, which may be gone before the
        // last chip arrives.
        if (balance) item->onReachedTarget.AddListener(balance.Get(), &ChipsCounterView::AnimateToTarget);
        chest->SetGifts({item});
        chest->TriggerGiftToTargetAnimation();
        // The pictures leave 0.03 seconds apart and the last one needs its lifeTime: 100 chips
        // take 100 * 0.03 + 1.1 = 4.1 seconds. For 1000 it would be 31.1, which the popup cuts to
        // 5.
        flight = total * item->interval + item->lifeTime;
    }
    Object().Destroy(std::min(flight, longestWait));
    Object().SetActive(false);
    onClose.Dispatch();
}

void DailyRewardPopupView::OnDestroyed() {
    // If nothing flew, no arrival wakes the counter, so it is released here, however the popup
    // ended.
    if (!flies && balance) balance->AnimateToTarget();
}

// The chips are there at once: none flies across the offers.
void DailyRewardPopupView::OnMore() {
    // As flies stays false, OnDestroyed brings the counter up to date; the signal below makes the
    // mediator take the reward.
    Object().Destroy();
    onPremiumClicked.Dispatch();
}

// --- The rest of the client

void DailyRewardPopupMediator::OnRegister() {
    // Init has to come first: it sets the amounts that OpenVideoChest later doubles.
    view->Init(welcome->dailyReward, user->HasPremium());
    OfferVideo();
}

// The catalogue may come later than the reward. Once offered, the video stays: it begins its pause before it is over.
void DailyRewardPopupMediator::OfferVideo() {
    // Reached at the start and again by two events, until the offer stands.
    if (isVideoOffered) return;
    isVideoOffered = IsVideoOffered(*shop, *ads, AdId::DAILY_VIDEO) && ads->Cooldown(AdId::DAILY_VIDEO) <= 0;
    isQuestion = isVideoOffered; // the second chest is gone with the dialog
    view->OfferVideo(isVideoOffered);
}

void DailyRewardPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ShopEvent::PURCHASE_COMPLETE, this, &DailyRewardPopupMediator::OnPaid);
    dispatcher->UpdateListener(toAdd, AdEvent::COOLDOWN_UPDATE, this, &DailyRewardPopupMediator::OfferVideo);
    dispatcher->UpdateListener(toAdd, ShopEvent::INITIALIZED, this, &DailyRewardPopupMediator::OfferVideo);
    view->onClose.UpdateListener(toAdd, this, &DailyRewardPopupMediator::OnClosed);
    view->onFreespinsReceived.UpdateListener(toAdd, this, &DailyRewardPopupMediator::OnFreespins);
    view->onPremiumClicked.UpdateListener(toAdd, this, &DailyRewardPopupMediator::OnPremium);
    view->onRequestRewardedVideo.UpdateListener(toAdd, this, &DailyRewardPopupMediator::OnVideo);
}

// The video alone fills no chest: the service may refuse to pay it.
void DailyRewardPopupMediator::OnPaid(const PurchaseRequestPtr& paid) {
    // The event tells of purchases from the whole shop; those made elsewhere must not open the
    // chest.
    if (paid->product.location != ShopLocation::DAILY_REWARD) return;
    isQuestion = false;
    view->OpenVideoChest();
    // Taken at once and not at closing, so that a lost connection no longer leaves the reward for
    // later.
    OnTaken();
}

void DailyRewardPopupMediator::OnClosed() {
    OnTaken();
    priority = PopupPriority::NORMAL; // what he opens meanwhile is seen
    dispatcher->Dispatch(PopupEvent::CHANGE); // nothing is dimmed while the chips fly
}

void DailyRewardPopupMediator::OnTaken() { dispatcher->Dispatch(RewardEvent::DAILY_REWARD_READD_CHIPS); }

// What else ends it, such as a table, a lost connection or the program's end, leaves it to the next visit.
void DailyRewardPopupMediator::OnRemove() {
    // A level still above zero means that none of the ways through OnTaken was used.
    if (welcome->dailyReward.loginRewardLevel > 0) welcome->isForLater = true;
}

void DailyRewardPopupMediator::OnFreespins() {
    dispatcher->Dispatch(LobbyEvent::INFO_MESSAGE_RECEIVED, UnreadMessageData{AppScreen::SLOTMACHINE, 1});
}

void DailyRewardPopupMediator::OnPremium() {
    // Before the jump, since leaving for the shop ends the popup and OnRemove would keep the
    // reward for later.
    OnTaken();
    dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::PREMIUM);
}

void DailyRewardPopupMediator::OnVideo() {
    dispatcher->Dispatch(AdEvent::REWARDED_VIDEO_REQUESTED, ToShopLocation(AdId::DAILY_VIDEO));
}

} // namespace pino
