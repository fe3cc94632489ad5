/*
 * Takes a purchase from the tap to the reward. PurchaseRequestCommand checks the request, asks the
 * player what must be asked, and dispatches an event for chips, store or video; the payment
 * commands take the same shared request from there. They register it in shop->payments, and end in
 * Succeed or GiveUp, which complete it. A watched video is also kept in shop->unpaidVideo until
 * there is an answer, so that UnpaidVideoCommand can ask for its reward later.
 */
#include "shop/purchase/PurchaseCommands.h"

#include "base/Log.h"
#include "connection/backend/IBackend.h"
#include "connection/backend/Payments.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/store/IStore.h"
#include "profile/inventory/Inventory.h"
#include "runtime/World.h"
#include "shop/ShopRequests.h"
#include "shop/catalogue/ShopConfigService.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PaymentPopup.h"
#include "shop/purchase/SubscriptionPopup.h"
#include "shop/purchase/Tracking.h"
#include "wiring/BaseContext.h"

namespace pino {

void PurchaseRequestCommand::Execute() {
    request = Data<PurchaseRequestPtr>();
    // Buyer and receiver must be set before IsBeingPaid, which compares both.
    // NativePurchaseCommand checks the buyer again when the store answers.
    request->buyer = user->Uid();
    const bool isVideo = request->product.paymentType == PaymentType::REWARDED_VIDEO;
    request->receiver = isVideo ? nullptr : shop->forAFriendReceiver; // whoever watches is rewarded
    if (IsBeingPaid()) return;
    log::Info("purchase: {}", request->product.Describe());
    server->Send(ServerCommandTypes::JOIN_GAME, TypedArray{Int(-1)}); // who buys leaves his place at a table
    analytics->Track(AnalyticsEventType::PURCHASE_SELECT, PurchaseParameters(*request));
    if (isVideo) return dispatcher->Dispatch(ShopEvent::VIDEO_PURCHASE, request);
    if (!IsRefused()) Buy();
}

// He has closed the cover, and wants the same once more before the answer is there: he waits on. Unless the store still asks him.
bool PurchaseRequestCommand::IsBeingPaid() {
    for (const auto& payment : shop->payments) {
        // The list holds weak pointers: a request that nobody keeps any longer gives null here and
        // blocks nothing. One that is complete has progress 1 and may be bought again.
        const PurchaseRequestPtr same = payment.lock();
        if (!same || same->Progress() >= 1 || !same->IsForTheSame(*request)) continue;
        if (!popups->FindActiveBlocker()) dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, same);
        return true;
    }
    return false;
}

// True means that Execute must not go on to Buy. That is so after a refusal, but also after the
// question about an existing subscription, where Buy follows only from the confirm button.
bool PurchaseRequestCommand::IsRefused() {
    const KavrinProduct& product = request->product;
    const bool isPremium = ToProductCategory(product.itemId) == ProductCategory::PREMIUM;
    const std::string receiver = request->ReceiverUid();
    // A receiver with the player's own uid counts as himself.
    const bool isForMe = receiver.empty() || receiver == user->Uid();
    if (!receiver.empty() && isPremium && product.IsSubscription()) {
        auto& popup = Tell("lang/lobby/shop/not_for_a_friend");
        popup.SetIcon(IconType::NEGATIVE);
        popup.SetHeadlineTerm("lang/generic/attention");
        return true;
    }
    if (isForMe && isPremium && user->Subscription().hasSubscription) {
        auto& popup = Tell("");
        const std::string channel(ToTerm(PaymentType(user->Subscription().paymentType)));
        popup.SetMode(MessagePopupMode::YES_NO);
        popup.SetHeadlineTerm("lang/generic/attention");
        // Without a term for the way he paid, the message that does not name it is taken.
        popup.SetMessageTerm(channel.empty() ? "lang/lobby/shop/buy/subscribed" : "lang/lobby/shop/buy/subscription_exists", {Term{channel}});
        popup.SetButtonTerm("lang/lobby/levelup/continue");
        popup.SetNoButtonTerm("lang/generic/cancel");
        popup.isClosable = false;
        popup.onConfirm.AddOnce(this, &PurchaseRequestCommand::Buy);
        return true;
    }
    // Only for a purchase without a receiver: a deck that the player owns himself can still be
    // given to a friend.
    if (receiver.empty() && inventory->GetAmountOfProduct(product.itemId) > 0) return Tell("lang/lobby/shop/already_bought"), true;
    return false;
}

MessagePopupView& PurchaseRequestCommand::Tell(const std::string& term) {
    return ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", term);
}

// Opens the question that fits the product, or goes straight to the store for hard currency that
// is no premium subscription. A product that fits none of the three branches leads to nothing.
// OnBuyForChips comes back here when the price has changed.
void PurchaseRequestCommand::Buy() {
    // One question at a time, also for whoever has followed a link twice.
    for (const TemplateId question : {TemplateId::POPUP_PAYMENT, TemplateId::POPUP_SUBSCRIPTION_EXPLANATION})
        if (SceneObject* open = world->Find(InfoOf(question).name)) open->Destroy();
    const KavrinProduct& product = request->product;
    const KavrinProductViewData look = layout->GetItemConfig(product);
    if (product.paymentType == PaymentType::CHIPS) {
        auto& popup = Library::Make<PaymentPopupView>(TemplateId::POPUP_PAYMENT, *world);
        popup.Init(look, request->receiver.get(), shop->HasSaleDates());
        popup.onBuyForChips.AddOnce(this, &PurchaseRequestCommand::OnBuyForChips);
    } else if (product.category == ProductCategory::PREMIUM && product.IsSubscription()) {
        auto& popup = Library::Make<SubscriptionExplanationPopupView>(TemplateId::POPUP_SUBSCRIPTION_EXPLANATION, *world);
        popup.Init(look);
        popup.onSubscribe.AddOnce(this, &PurchaseRequestCommand::OnSubscribe);
    } else if (product.IsHardCurrency()) {
        OnSubscribe();
    }
}

// The service takes today's price. A sale may have ended while he thought about it: then he reads the new one first.
void PurchaseRequestCommand::OnBuyForChips() {
    // If the request says 500 and the list now says 800, the request takes over the new product
    // and the popup opens again; the next confirmation finds 800 on both sides and goes on. A
    // product that has left the list is sent on as it is, and the service decides.
    const auto& offers = shop->GetProducts();
    const auto offer = std::ranges::find(offers, request->product.id, &KavrinProduct::id);
    if (offer == offers.end() || offer->price == request->product.price) return dispatcher->Dispatch(ShopEvent::CHIPS_PURCHASE, request);
    request->product = *offer;
    Buy();
}
// Reached from the button of the subscription popup, and directly from Buy for other hard
// currency.
void PurchaseRequestCommand::OnSubscribe() { dispatcher->Dispatch(ShopEvent::NATIVE_PURCHASE, request); }

// --- Payments

void PaymentCommand::Begin() {
    // Entries whose request is gone are cleared out here, whenever a new payment begins, so the
    // list does not grow with every purchase.
    std::erase_if(shop->payments, [](const auto& payment) { return payment.expired(); });
    shop->payments.push_back(request);
}

// The common end of a paid purchase. Complete comes after PURCHASE_COMPLETE has been dispatched,
// so until then IsBeingPaid still finds the request and holds back a second one. A present is told
// to the server, one's own purchase only to the app; the user is loaded again in both cases.
void PaymentCommand::Succeed() {
    SettleVideo();
    const std::string receiver = request->ReceiverUid();
    const bool isPresent = !receiver.empty() && receiver != user->Uid();
    dispatcher->Dispatch(ShopEvent::PURCHASE_COMPLETE, request);
    request->Complete();
    if (isPresent) server->Send(ServerCommandTypes::BUY_FOR_ANOTHER_USER, TypedArray{receiver, request->product.itemId});
    else dispatcher->Dispatch(ShopEvent::OWN_PURCHASE_COMPLETE);
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
}

// Registers the request before it is sent, so that a second tap finds it. The request itself
// serves as the progress of the cover, which is why both ends, Succeed and GiveUp, must call
// Complete.
void PaymentCommand::Pay(const BackendRequest& what, const Callback<>& onPaid) {
    Begin();
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, request);
    payments->Send(what, {this, [onPaid](const Json&) { onPaid(); }}, {this, &PaymentCommand::GiveUp});
}

void PaymentCommand::SettleVideo() {
    if (request->product.paymentType == PaymentType::REWARDED_VIDEO) shop->unpaidVideo = nullptr;
}

void PaymentCommand::GiveUp(int code) {
    // With -1 the video stays in shop->unpaidVideo and can be asked for again. Any other code
    // settles it, as asking again would bring the same refusal.
    if (code != -1) SettleVideo();
    request->Complete();
    dispatcher->Dispatch(ShopEvent::RELOAD_PRODUCTS);
}

void ChipsPaymentCommand::Execute() {
    request = Data<PurchaseRequestPtr>();
    // Ends before Begin, so a request that fails here never blocks the next one. Exactly the price
    // is enough: 500 chips pay for 500.
    if (user->Chips() < request->product.price) return dispatcher->Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS);
    const std::string receiver = request->receiver ? request->ReceiverUid() : user->Uid();
    Pay(ChipsPaymentParameters{receiver, std::to_string(request->product.id)}, {this, &ChipsPaymentCommand::OnPaid});
}

void ChipsPaymentCommand::OnPaid() {
    // Tracked only after the service has taken the chips, so refused payments do not count as
    // spent.
    analytics->Track(AnalyticsEventType::VIRTUAL_CASHFLOW_SPEND, ChipsSpentParameters(*request));
    Succeed();
}

// As it stands on a bill.
static std::string NameOf(const KavrinProduct& product, const Localisation& texts) {
    // Chips are named by their amount, written as the player's culture writes numbers, followed by
    // the translated word. Other products have a name of their own, and subscriptions are named by
    // their time.
    if (product.category == ProductCategory::CHIP)
        return texts.GetCulture().Number(product.amount) + " " + texts.Translate("lang/lobby/shop/buy/chips");
    return product.IsSubscription() ? ToPremiumTimeTranslation(product, texts) : ToProductTranslation(product.itemId, texts);
}

void NativePurchaseCommand::Execute() {
    request = Data<PurchaseRequestPtr>();
    // Registers the request but shows no cover, unlike Pay. If the player taps the same product
    // again, IsBeingPaid brings up the cover unless another blocker is active.
    Begin();
    const auto& texts = world->System<Localisation>();
    std::string name = NameOf(request->product, texts);
    if (request->receiver) name = texts.Translate("lang/lobby/shop/gift_for", {request->receiver->name, name});
    store->Purchase({.id = request->product.id,
                     .name = std::move(name),
                     .price = request->product.PriceText(texts).Plain(),
                     .receiver = request->receiver ? request->ReceiverUid() : user->Uid(),
                     .isSubscription = request->product.IsSubscription()},
                    {this, [this](IStore::Result result) { OnAnswer(int(result)); }});
}

void NativePurchaseCommand::OnAnswer(int result) {
    // Only PAID sets the flag. After FAILED or CANCELLED a later PAID is still accepted, and the
    // goods are handed out then.
    if (isPaid) return; // told twice
    // The request is completed without Succeed, so that the new player is not shown or credited
    // with the purchase of the one before.
    if (user->Uid() != request->buyer) return request->Complete(); // somebody else plays by now
    switch (IStore::Result(result)) {
    case IStore::Result::PAID: isPaid = true; return Succeed();
    case IStore::Result::FAILED: return GiveUp(0);
    case IStore::Result::CANCELLED: request->Complete();
    }
}

void RewardedVideoPaymentCommand::Execute() {
    request = Data<PurchaseRequestPtr>();
    constexpr std::pair<std::string_view, AdId> places[] = {{ShopLocation::SHOP, AdId::REWARDED_VIDEO},
                                                            {ShopLocation::SLOT_MACHINE, AdId::SLOTMACHINE_VIDEO},
                                                            {ShopLocation::DAILY_REWARD, AdId::DAILY_VIDEO}};
    // The location of the product decides which ad is shown. A location that is not in the table
    // ends with an error, as does a shop that has no video product on offer.
    const auto place = std::ranges::find(places, request->product.location, &std::pair<std::string_view, AdId>::first);
    const bool isOffered = std::ranges::count(shop->GetProducts(), PaymentType::REWARDED_VIDEO, &KavrinProduct::paymentType);
    if (!isOffered || place == std::end(places)) return TellError("lang/errors/codes/ERROR_UNKNOWN");
    if (!ads->IsDue(place->second)) return TellError("lang/errors/codes/ERROR_REWARDED_VIDEO"); // links show no countdown
    // The command must outlive Execute, since the answer comes when the video ends; OnVideoEnded
    // releases it again.
    Retain(Until::LOGOUT); // what one player has seen is not paid to the next
    ads->ShowRewardedAd(place->second, {this, &RewardedVideoPaymentCommand::OnVideoEnded});
}

void RewardedVideoPaymentCommand::TellError(const char* term) {
    ShowError(*world, term).SetHeadlineTerm("lang/generic/info");
}

// The copy is stored before Pay, so that it is already there if the connection breaks during the
// payment. It needs the buyer, for UnpaidVideoCommand pays only the player who has watched.
// Without a reward nothing was begun, and there is nothing to complete.
void RewardedVideoPaymentCommand::OnVideoEnded(bool isRewarded) {
    if (isRewarded) {
        shop->unpaidVideo = std::make_shared<PurchaseRequest>(request->product); // a new one: this one may never end
        shop->unpaidVideo->buyer = request->buyer;
        Pay(RewardedVideoPaymentParameters{request->product.id}, {this, &RewardedVideoPaymentCommand::Succeed});
    }
    Release();
}

void UnpaidVideoCommand::Execute() { StartRoutine(Ask()); }

// Quietly: the service refuses what it has paid already.
Routine UnpaidVideoCommand::Ask() {
    co_await Seconds(1); // the day's reward has a chest for it
    // The context may have gone during the wait, so this is tested before shop and user are used.
    if (Context().IsDestroyed()) co_return;
    request = shop->unpaidVideo; // which stays until there is an answer: the line may break again
    // A video of another player stays where it is, for his own login.
    if (!request || request->buyer != user->Uid()) co_return;
    const auto onPaid = [this](const Json&) {
        // Compares pointers, not products: an answer that came meanwhile has set unpaidVideo to
        // null, and a newer video has put another request there. In both cases this one must not
        // be rewarded again.
        if (shop->unpaidVideo == request) Succeed(); // else the first answer has come after all
    };
    // Goes to the backend directly, without Begin and without a cover. GiveUp keeps the video for
    // another attempt when the code is -1.
    backend->Send(RewardedVideoPaymentParameters{request->product.id}, BackendAnswer{this, onPaid},
                  BackendFailure{this, &UnpaidVideoCommand::GiveUp}, BackendErrors::QUIET);
}

} // namespace pino
