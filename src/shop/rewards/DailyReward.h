/*
 * Declares the commands that hold back and hand over the login reward, and the popup that shows it
 * in between. The commands and the popup's mediator share WelcomeData. The popup view reports by
 * signals and leaves services to its mediator, while the chests have a mediator of their own that
 * passes their flying chips on.
 */
#pragma once
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/popups/PopupMediator.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "shop/rewards/ChestView.h"

namespace pino {

class ChipsCounterView;

// --- The balance does not show the day's chips before the player takes them

class RemoveDailyRewardChipsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
};

// Does nothing at level zero, so it may be asked again after the reward was taken.
class ReAddDailyRewardChipsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
};

// The lobby is ready: shows what this login has earned. Developers send a day along.
class DailyRewardPopupCommand : public Command {
public:
    void Execute() override;

private:
    // A routine, because it lets two frames pass after Execute has returned.
    Routine Show();
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
};

// --- The popup

// It opens by itself, or by a touch, and keeps what is in it until the popup goes.
class DailyRewardChestView : public ChestView {
public:
    Signal<> onRewardClicked, onAnimationComplete;
    Signal<const KavrinItemPtr&> onRewardOpened;

    void OnInstantiate() override;
    void OnHidden() override;
    // Replaces earlier gifts. It must come before TriggerGiftToTargetAnimation, which sends off
    // what is stored here.
    void SetGifts(std::vector<KavrinItemPtr> gifts) { giftDatas = std::move(gifts); }
    void OpenGiftBox();
    void TriggerGiftToTargetAnimation(); // all of it flies

private:
    void OnChestClicked() override { onRewardClicked.Dispatch(); }
    void AnimationComplete() override { onAnimationComplete.Dispatch(); }
    std::vector<KavrinItemPtr> giftDatas;
    // Not set back, so a chest object opens once.
    bool giftOpened = false;
};

class DailyRewardChestMediator : public BaseMediator<DailyRewardChestView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnOpened(const KavrinItemPtr& gift);
};

// One day of the ladder.
class DailyRewardView : public Component {
public:
    // Days count from 1; the tile whose day equals activeDay is marked.
    void Init(int day, int activeDay);
    void SetAmounts(int chips, int freeSpins);
    void SetReward(bool claimed);
    void SetLock(bool locked);
    void CastFX();
};

class DailyRewardPopupView : public BasePopupView {
public:
    // The limit for day, not the number of tiles, which the template decides.
    static constexpr int maxRewards = WelcomeData::DailyReward::days;

    Signal<> onRequestRewardedVideo, onPremiumClicked, onFreespinsReceived;

    void OnInstantiate() override;
    void OnShown() override;
    void OnDestroyed() override;
    void OnClickClose() override;

    void Init(const WelcomeData::DailyReward& reward, bool hasPremium);
    void OfferVideo(bool isOffered);
    // For a confirmed payment; it needs the total from Init.
    void OpenVideoChest();

private:
    KavrinItemPtr MakeItem(int chips) const;
    void WriteChips(const char* text, int chips);
    void SetRewardIcons(bool claimed);
    void OnMore();
    Routine OpenSoon();

    // Null until OnInstantiate has found them in the template.
    DailyRewardChestView *baseChest = nullptr, *videoChest = nullptr;
    std::vector<DailyRewardView*> dailyRewards;
    // May be empty, so it is tested before use.
    Ref<ChipsCounterView> balance; // waits for the chips
    // The day counts from 1. The total is what one chest holds, also when both are paid.
    int day = 1, total = 0;
    // flies marks a popup that is closed and hidden but still waits for its chips.
    bool isVideoPaid = false, flies = false;
};

class DailyRewardPopupMediator : public PopupMediator<DailyRewardPopupView> {
public:
    void OnInstantiate() override { priority = PopupPriority::NOTICE; }
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnFreespins();
    void OnPremium();
    void OnVideo();
    void OnPaid(const PurchaseRequestPtr& paid);
    void OnClosed();
    // Called on payment, at closing and on the way to premium; repeats are caught by the level.
    void OnTaken();
    void OfferVideo();

    Inject<IAdService> ads{this};
    Inject<ShopService> shop{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    // Turns true at most once and stays so, which ends the checks in OfferVideo.
    bool isVideoOffered = false;
};

} // namespace pino
