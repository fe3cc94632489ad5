#include "shop/ShopBindings.h"

#include "core/popups/PopupAction.h"
#include "core/popups/PopupMediator.h"
#include "events/ShopEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "shop/catalogue/CatalogueCommands.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PaymentPopup.h"
#include "shop/purchase/Payments.h"
#include "shop/purchase/PracticeStore.h"
#include "shop/purchase/PurchaseCommands.h"
#include "shop/purchase/SubscriptionPopup.h"
#include "shop/screen/ProductView.h"
#include "shop/screen/ShopScreen.h"
#include "shop/vouchers/RedeemVoucher.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapShop(BaseContext& context) {
    auto& commands = context.commandBinder;
    context.Bind<ShopService>().ToSingleton().CrossContext();
    context.Bind<ShopConfigService>().ToSingleton().CrossContext();
    context.BindCrossContextSingleton<Payments>();
    context.BindCrossContextSingleton<IStore, PracticeStore>();

    commands.Bind(ContextEvent::START).To<InitShopCommand>();
    commands.Bind(ShopEvent::RELOAD_PRODUCTS).To<RequestProductsCommand>();
    commands.Bind(ShopEvent::CHECK_RESTRICTION).To<CheckShopRestrictedCommand>();
    commands.Bind(ShopEvent::PURCHASE_REQUEST).To<PurchaseRequestCommand>();
    commands.Bind(ShopEvent::CHIPS_PURCHASE).To<ChipsPaymentCommand>();
    commands.Bind(ShopEvent::NATIVE_PURCHASE).To<NativePurchaseCommand>();
    commands.Bind(ShopEvent::VIDEO_PURCHASE).To<RewardedVideoPaymentCommand>();

    using enum ProductCategory;
    constexpr auto open = ShopEvent::JUMP_TO_CATEGORY;
    commands.Bind(PopupAction::PREMIUM).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::BUY_WITH_CHIPS).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::SALE).To<TellCommand<open, SPECIAL>>();
    commands.Bind(PopupAction::CHIPS).To<TellCommand<open, CHIP>>();
}

void MapShopScreen(BaseContext& context) {
    auto& mediators = context.mediationBinder;
    mediators.Bind<ShopScreenView>().To<ShopScreenMediator>();
    mediators.Bind<RedeemVoucherView>().To<RedeemVoucherMediator>();
    context.commandBinder.Bind(ShopEvent::VOUCHER_REDEEM).To<RedeemVoucherCommand>();
    mediators.Bind<ProductView>().To<ProductMediator>();
    mediators.Bind<PaymentPopupView>().To<PopupMediator<PaymentPopupView>>();
    mediators.Bind<SubscriptionExplanationPopupView>().To<PopupMediator<SubscriptionExplanationPopupView>>();
}

void RegisterShopTypes(ComponentTypes& types) {
    types.Register<ShopScreenView>("ShopScreenView");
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
