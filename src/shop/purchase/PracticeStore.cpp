#include "shop/purchase/PracticeStore.h"

#include "connection/backend/Payments.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "shop/ShopRequests.h"

namespace pino {

void PracticeStore::Prepare(std::vector<Offer> offers, Callback<const Prices&> onReady) {
    std::vector<Price> prices;
    for (const Offer& offer : offers) prices.push_back({offer.id, "", ""});
    onReady(prices);
}

void PracticeStore::Purchase(const Order& order, Callback<Result> onDone) {
    if (order.isSubscription && user->Subscription().hasSubscription) return OfferToEnd(onDone);
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::PURCHASE,
                                   "lang/practice_store/headline", order.isSubscription ? "lang/practice_store/subscription" : "lang/practice_store/question",
                                   {order.name, order.price});
    popup.SetButtonTerm("lang/practice_store/pay");
    popup.SetNoButtonTerm("lang/generic/cancel");
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, [=, this] { Pay(order, onDone); });
    popup.onDismiss.AddOnce(this, [=] { onDone(Result::CANCELLED); });
}

void PracticeStore::Pay(const Order& order, const Callback<Result>& onDone) {
    payments->Send(PracticePaymentParameters{order.receiver, std::to_string(order.id)},
                   {this, [=](const Json&) { onDone(Result::PAID); }}, {this, [=] { onDone(Result::FAILED); }});
}

// One is enough. Here is the place to end it.
void PracticeStore::OfferToEnd(const Callback<Result>& onDone) {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::PURCHASE, "lang/practice_store/headline",
                                   "lang/practice_store/subscribed");
    popup.SetButtonTerm("lang/practice_store/end");
    popup.SetNoButtonTerm("lang/practice_store/keep");
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, [=, this] {
        const auto onEnded = [=, this] {
            server->Send(ServerCommandTypes::RELOAD_MY_USER);
            ShowNotice(*world, "lang/practice_store/ended").SetHeadlineTerm("lang/practice_store/headline");
            onDone(Result::CANCELLED);
        };
        payments->Send(EndSubscriptionParameters{}, {this, onEnded}, {this, [=] { onDone(Result::CANCELLED); }});
    });
    popup.onDismiss.AddOnce(this, [=] { onDone(Result::CANCELLED); });
}

} // namespace pino
