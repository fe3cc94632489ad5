#include "shop/purchase/PracticeStore.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "shop/ShopRequests.h"
#include "shop/purchase/Payments.h"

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
    const std::string offer = std::to_string(order.id), thing = "practice " + offer + " " + order.receiver;
    Send(thing, PracticePaymentParameters{order.receiver, offer, payments->KeyOf(thing)},
         {this, [=](int error) { onDone(error ? Result::FAILED : Result::PAID); }});
}

// One is enough. Here is the place to end it.
void PracticeStore::OfferToEnd(const Callback<Result>& onDone) {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::PURCHASE, "lang/practice_store/headline",
                                   "lang/practice_store/subscribed");
    popup.SetButtonTerm("lang/practice_store/end");
    popup.SetNoButtonTerm("lang/practice_store/keep");
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, [=, this] {
        Send("end", EndSubscriptionParameters{}, {this, [=](int) { onDone(Result::CANCELLED); }});
    });
    popup.onDismiss.AddOnce(this, [=] { onDone(Result::CANCELLED); });
}

void PracticeStore::Send(const std::string& thing, BackendRequest request, Callback<int> onDone) {
    const auto progress = std::make_shared<AnswerProgress>();
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
    payments->Send(thing, std::move(request), {this, [=](int error) {
                       progress->isDone = true;
                       onDone(error);
                   }});
}

} // namespace pino
