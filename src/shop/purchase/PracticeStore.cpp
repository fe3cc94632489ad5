/*
 * Plays the part of a store with a question popup instead of a real payment form. Purchase shows
 * the popup and ties its three ways out to Pay, EndSubscription or a plain cancel, and each of
 * these reports one Result to onDone. The payment itself, and the end of a subscription, go
 * through payments.
 */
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
    // The two texts after the id stay empty, and onReady is called before Prepare returns.
    for (const Offer& offer : offers) prices.push_back({offer.id, "", ""});
    onReady(prices);
}

// One subscription is enough: another takes its place. Here is also the place to end it.
void PracticeStore::Purchase(const Order& order, Callback<Result> onDone) {
    const bool isSubscribed = order.isSubscription && user->Subscription().hasSubscription;
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::PURCHASE, "lang/practice_store/headline",
                                   isSubscribed           ? "lang/practice_store/subscribed"
                                   : order.isSubscription ? "lang/practice_store/subscription"
                                                          : "lang/practice_store/question",
                                   {order.name, order.price});
    popup.SetButtonTerm("lang/practice_store/pay");
    popup.SetNoButtonTerm(isSubscribed ? "lang/practice_store/end" : "lang/generic/cancel");
    popup.SetCloseButtonActive(isSubscribed);
    // The popup is answered after Purchase has returned, so the handlers keep their own copies of
    // order and onDone.
    popup.onConfirm.AddOnce(this, [=, this] { Pay(order, onDone); });
    // With a subscription running the second button ends it, so only the close button, shown just
    // then, leaves everything as it was.
    popup.onDismiss.AddOnce(this, [=, this] { isSubscribed ? EndSubscription(onDone) : onDone(Result::CANCELLED); });
    popup.onClose.AddOnce(this, [=] { onDone(Result::CANCELLED); });
}

void PracticeStore::Pay(const Order& order, const Callback<Result>& onDone) {
    payments->Send(PracticePaymentParameters{order.receiver, std::to_string(order.id)},
                   {this, [=](const Json&) { onDone(Result::PAID); }}, {this, [=] { onDone(Result::FAILED); }});
}

// Reports CANCELLED whether or not the service agrees, for nothing was bought either way. Only on
// success is the user loaded again and the notice shown.
void PracticeStore::EndSubscription(const Callback<Result>& onDone) {
    const auto onEnded = [=, this] {
        server->Send(ServerCommandTypes::RELOAD_MY_USER);
        ShowNotice(*world, "lang/practice_store/ended").SetHeadlineTerm("lang/practice_store/headline");
        onDone(Result::CANCELLED);
    };
    payments->Send(EndSubscriptionParameters{}, {this, onEnded}, {this, [=] { onDone(Result::CANCELLED); }});
}

} // namespace pino
