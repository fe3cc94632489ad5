#include "shop/purchase/PracticeStore.h"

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
    const auto progress = std::make_shared<AnswerProgress>();
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
    const std::string offer = std::to_string(order.id), thing = "practice " + offer + " " + order.receiver;
    payments->Send(thing, PracticePaymentParameters{order.receiver, offer, payments->KeyOf(thing)}, {this, [=](int error) {
                       progress->isDone = true;
                       onDone(error ? Result::FAILED : Result::PAID);
                   }});
}

} // namespace pino
