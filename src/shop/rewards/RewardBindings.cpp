/*
 * Ties reward events to the commands that answer them, views to their mediators, and names to view
 * types. The removal of daily reward chips at login stands apart from the lobby's bindings, so a
 * context can have it without the rest. The gift box runs in a circle: a timer is requested at the
 * start, a click opens the gift, and its completed receival requests the timer again.
 */
#include "shop/rewards/RewardBindings.h"

#include "events/AdEvent.h"
#include "events/LoginEvent.h"
#include "events/RewardEvent.h"
#include "events/ShopEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "shop/rewards/DailyReward.h"
#include "shop/rewards/GiftBox.h"
#include "shop/rewards/ItemEffect.h"
#include "shop/rewards/RewardedVideo.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapHeldRewards(BaseContext& context) {
    context.commandBinder.Bind(LoginEvent::LOGIN_SUCCESS).To<RemoveDailyRewardChipsCommand>();
}

void MapRewards(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;

    // What flies
    commands.Bind(RewardEvent::ITEM_RECEIVED).To<KavrinItemCommand>();
    commands.Bind(RewardEvent::GIFT_OPENED).To<KavrinItemCommand>();
    commands.Bind(ShopEvent::ITEM_RECEIVE).To<ItemEffectCommand>();

    // What a video brings
    commands.Bind(AdEvent::REWARDED_VIDEO_REQUESTED).To<RewardedVideoRequestCommand>();
    mediators.Bind<RewardedVideoButtonView>().To<RewardedVideoButtonMediator>();

    // The daily reward
    commands.Bind(RewardEvent::DAILY_REWARD_READD_CHIPS).To<ReAddDailyRewardChipsCommand>();
    mediators.Bind<DailyRewardPopupView>().To<DailyRewardPopupMediator>();
    mediators.Bind<DailyRewardChestView>().To<DailyRewardChestMediator>();

    // The gift box
    context.Bind<GiftModel>().ToSingleton();
    commands.Bind(ContextEvent::START).To<RequestGiftTimerCommand>();
    commands.Bind(RewardEvent::GIFT_OPEN_CLICKED).To<OpenGiftCommand>();
    // The same command as at the start, since an emptied box needs a new time to wait for.
    commands.Bind(RewardEvent::GIFT_RECEIVAL_COMPLETED).To<RequestGiftTimerCommand>();
    mediators.Bind<OpenGiftView>().To<OpenGiftMediator>();
}

void RegisterRewardTypes(ComponentTypes& types) {
    types.Register<DailyRewardChestView>("DailyRewardChestView");
    types.Register<DailyRewardPopupView>("DailyRewardPopupView");
    // This view and KavrinItemView get no mediator in MapRewards; they are only made known by
    // name.
    types.Register<DailyRewardView>("DailyRewardView");
    types.Register<KavrinItemView>("KavrinItemView");
    types.Register<OpenGiftView>("OpenGiftView");
    // The attribute goes through SetPlace, which throws for a name other than slots, daily or
    // shop.
    types.Register<RewardedVideoButtonView>("RewardedVideoButtonView").Attribute("place", &RewardedVideoButtonView::SetPlace);
}

} // namespace pino
