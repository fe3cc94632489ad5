/*
 * Connects the shop's events to commands, its views to mediators and its type names to view
 * classes. Much of the shop runs from event to event: a popup action becomes a jump to a category,
 * and a finished purchase starts several commands that do not know each other. To follow such a
 * path, look for all bindings of an event in both mapping functions, since the second one adds
 * commands to events that the first one has bound already.
 */
#include "shop/ShopBindings.h"

#include "core/popups/PopupAction.h"
#include "core/popups/PopupMediator.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/LevelEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/templates/ComponentTypes.h"
#include "shop/LevelUpReward.h"
#include "shop/catalogue/CatalogueCommands.h"
#include "shop/catalogue/ShopService.h"
#include "shop/friends/GiftCommands.h"
#include "shop/friends/SelectFriend.h"
#include "shop/links/ShopLinks.h"
#include "shop/premium/PremiumTour.h"
#include "shop/purchase/PaymentPopup.h"
#include "shop/purchase/PracticeStore.h"
#include "shop/purchase/PurchaseCommands.h"
#include "shop/purchase/PurchaseSuccess.h"
#include "shop/purchase/SubscriptionPopup.h"
#include "shop/screen/ProductView.h"
#include "shop/screen/ShopScreen.h"
#include "shop/vouchers/RedeemVoucher.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

namespace {

// Runs at each change of the screen, so it has to look for itself whether the shop is the one
// shown now. TrackOnce keeps later visits from counting again.
class VisitShopCommand : public Command {
    void Execute() override {
        if (screens->Screen() == AppScreen::SHOP) analytics->TrackOnce(AnalyticsEventType::LIFETIME_SHOP_ENTERED);
    }
    Inject<IAnalyticsService> analytics{this};
    Inject<ScreenModel> screens{this};
};

} // namespace

void MapShop(BaseContext& context) {
    auto& commands = context.commandBinder;
    // CrossContext offers the one instance to other contexts too, so they share its state and need
    // no binding of their own.
    context.Bind<ShopService>().ToSingleton().CrossContext();
    context.Bind<ShopConfigService>().ToSingleton().CrossContext();
    // Users of IStore know only the interface; which store stands behind it is decided in this
    // line.
    context.BindCrossContextSingleton<IStore, PracticeStore>();

    commands.Bind(ContextEvent::START).To<InitShopCommand>();
    // The two events belong to different enums, and EnumValue lets them share one list.
    for (const EnumValue logout : {EnumValue(ProfileEvent::LOGOUT), EnumValue(AppEvent::SWITCH_GAME)})
        commands.Bind(logout).To<ForgetShopCommand>();
    commands.Bind(ShopEvent::RELOAD_PRODUCTS).To<RequestProductsCommand>();
    commands.Bind(ShopEvent::CHECK_RESTRICTION).To<CheckShopRestrictedCommand>();
    commands.Bind(ShopEvent::PURCHASE_REQUEST).To<PurchaseRequestCommand>();
    commands.Bind(ShopEvent::CHIPS_PURCHASE).To<ChipsPaymentCommand>();
    commands.Bind(ShopEvent::NATIVE_PURCHASE).To<NativePurchaseCommand>();
    commands.Bind(ShopEvent::VIDEO_PURCHASE).To<RewardedVideoPaymentCommand>();
    // The event has two commands here, and MapShopScreen adds a third. All of them get the same
    // data, so a change to what the event carries concerns each.
    commands.Bind(ShopEvent::PURCHASE_COMPLETE).To<ReceiveItemCommand>();
    commands.Bind(ShopEvent::PURCHASE_COMPLETE).To<PurchaseSuccessPopupCommand>();
    commands.Bind(ShopEvent::FROM_A_FRIEND).To<FromAFriendPopupCommand>();
    context.mediationBinder.Bind<PurchaseSuccessPopupView>().To<PurchaseSuccessPopupMediator>();

    // From outside
    context.BindCrossContextSingleton<IPriceList, ShopPrices>();
    commands.Bind(DeeplinkEvent::BUY).To<PurchaseDeeplinkCommand>();
    commands.Bind(AppEvent::DEEP_LINK).To<DeepLinkCommand>();

    commands.Bind(AppEvent::PREMIUM_TOUR).To<PremiumTourPopupCommand>();
    context.mediationBinder.Bind<PremiumTourPopupView>().To<PremiumTourPopupMediator>();
    context.mediationBinder.Bind<PremiumTourRulesView>().To<PremiumTourRulesMediator>();

    using enum ProductCategory;
    // The popup actions name no category, so TellCommand gets it as a template argument, together
    // with this event, which therefore has to be constexpr. PREMIUM and BUY_WITH_CHIPS end at the
    // same category.
    constexpr auto open = ShopEvent::JUMP_TO_CATEGORY;
    commands.Bind(PopupAction::PREMIUM).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::BUY_WITH_CHIPS).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::SALE).To<TellCommand<open, SPECIAL>>();
    // Bound to the jump and not to the SALE action, so it runs for jumps from anywhere, whatever
    // their category.
    commands.Bind(open).To<LookForSaleCommand>();
    commands.Bind(PopupAction::CHIPS).To<TellCommand<open, CHIP>>();
}

void MapShopScreen(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // Joins the commands that MapShop binds to the same event. As it is bound here, a purchase
    // makes only contexts with the shop screen ask for the products again.
    commands.Bind(ShopEvent::PURCHASE_COMPLETE).To<RequestProductsCommand>();

    commands.Bind(ScreenEvent::SCREEN_CHANGED).To<VisitShopCommand>();
    commands.Bind(ScreenEvent::SCREEN_READY).To<UnpaidVideoCommand>();
    // The event must carry the number of chips as an int, because the command reads it with
    // Data<int>.
    commands.Bind(LevelEvent::CHIPS_REWARD).To<LevelUpRewardCommand>();

    // Presents
    commands.Bind(ShopEvent::SELECTED_FOR_A_FRIEND).To<SelectForAFriendCommand>();
    commands.Bind(ShopEvent::UNSELECTED_FOR_A_FRIEND).To<UnselectForAFriendCommand>();
    commands.Bind(ShopEvent::FRIEND_SELECT_NO_FRIENDS).To<NoFriendsCommand>();
    // Choosing a present ends when the player goes to another screen or jumps to a category;
    // otherwise the mode would outlast the page it belongs to. The jump also runs
    // LookForSaleCommand from MapShop.
    for (const EnumValue end : {EnumValue(ScreenEvent::SCREEN_CHANGED), EnumValue(ShopEvent::JUMP_TO_CATEGORY)})
        commands.Bind(end).To<EndGiftModeCommand>();
    // Needs no command: the popup binder ties the event straight to the template.
    context.popupBinder.Bind(ShopEvent::FRIEND_SELECT_POPUP_REQUESTED).To(TemplateId::POPUP_SELECT_FRIEND);
    mediators.Bind<SelectFriendItemView>().To<SelectFriendItemMediator>();
    mediators.Bind<SelectFriendPopupView>().To<SelectFriendPopupMediator>();

    mediators.Bind<ShopScreenView>().To<ShopScreenMediator>();
    mediators.Bind<RedeemVoucherView>().To<RedeemVoucherMediator>();
    commands.Bind(ShopEvent::VOUCHER_REDEEM).To<RedeemVoucherCommand>();
    mediators.Bind<ProductView>().To<ProductMediator>();
    // These two popups do nothing beyond what each popup does, so the general mediator is bound
    // without a class derived from it.
    mediators.Bind<PaymentPopupView>().To<PopupMediator<PaymentPopupView>>();
    mediators.Bind<SubscriptionExplanationPopupView>().To<PopupMediator<SubscriptionExplanationPopupView>>();
}

// Being registered and having a mediator are two things: ChipsProductView and DecksProductView,
// for example, have a name here but no binding of their own above. A new view needs its line here
// in any case.
void RegisterShopTypes(ComponentTypes& types) {
    types.Register<ShopScreenView>("ShopScreenView");
    types.Register<PurchaseSuccessPopupView>("PurchaseSuccessPopupView");
    types.Register<PremiumTourPopupView>("PremiumTourPopupView");
    types.Register<PremiumTourRulesView>("PremiumTourRulesView");
    types.Register<SelectFriendItemView>("SelectFriendItemView");
    types.Register<SelectFriendPopupView>("SelectFriendPopupView");
    types.Register<SelectableFriendView>("SelectableFriendView");
    types.Register<RedeemVoucherView>("RedeemVoucherView");
    types.Register<ProductCategoryView>("ProductCategoryView");
    types.Register<ProductView>("ProductView");
    types.Register<ChipsProductView>("ChipsProductView");
    types.Register<DecksProductView>("DecksProductView");
    types.Register<PremiumProductView>("PremiumProductView");
    types.Register<PaymentPopupView>("PaymentPopupView");
    types.Register<SubscriptionExplanationPopupView>("SubscriptionExplanationPopupView");
}

} // namespace pino
