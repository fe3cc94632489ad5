/*
 * Offers a video at one of three places and turns a click into a purchase. The view keeps a
 * deadline in real time and redraws itself once a second; its mediator supplies the cooldown and
 * sends the place of a click as a shop location. The command finds the video offer of that
 * location and passes it on as an ordinary purchase request.
 */
#include "shop/rewards/RewardedVideo.h"

#include <algorithm>
#include <cmath>

#include "connection/backend/IBackend.h"
#include "core/text/Times.h"
#include "events/AdEvent.h"
#include "events/ShopEvent.h"
#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "ui/Labels.h"

namespace pino {

std::string ToShopLocation(AdId place) {
    // What is neither the daily nor the slot machine video counts as the shop's.
    return place == AdId::DAILY_VIDEO         ? ShopLocation::DAILY_REWARD
           : place == AdId::SLOTMACHINE_VIDEO ? ShopLocation::SLOT_MACHINE
                                              : ShopLocation::SHOP;
}

bool IsVideoOffered(const ShopService& shop, const IAdService& ads, AdId place) {
    const auto offers = shop.GetProducts(ToShopLocation(place));
    // Both are needed: an advertisement to play, and a product in the catalogue that the request
    // can buy. The count turns into true from one match on.
    return ads.IsExisting(place) && std::ranges::count(offers, PaymentType::REWARDED_VIDEO, &KavrinProduct::paymentType);
}

void RewardedVideoRequestCommand::Execute() {
    const auto offers = shop->GetProducts(Data<std::string>());
    // If a place has several video offers, the first is bought.
    const auto offer = std::ranges::find(offers, PaymentType::REWARDED_VIDEO, &KavrinProduct::paymentType);
    if (offer == offers.end())
        return backend->Log("RewardedVideoRequestCommand no rewarded video product found:  ", BackendLogType::ERROR);
    dispatcher->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(*offer));
}

// --- The button

void RewardedVideoButtonView::SetPlace(const std::string& name) {
    if (name != "slots" && name != "daily" && name != "shop") throw std::invalid_argument("a place is slots, daily or shop");
    adId = name == "slots" ? AdId::SLOTMACHINE_VIDEO : name == "daily" ? AdId::DAILY_VIDEO : AdId::REWARDED_VIDEO;
}

void RewardedVideoButtonView::OnInstantiate() {
    button = &Object().Require<Button>();
    button->onClick.AddListener(this, [this] {
        // Set before the signal goes out, so the button is already locked while the listeners run.
        // The next tick of CountDown unlocks it.
        isAsked = true; // for a second: nobody asks twice
        Refresh();
        onClicked.Dispatch();
    });
}

void RewardedVideoButtonView::OnShown() {
    StopRoutines();
    StartRoutine(CountDown());
}

void RewardedVideoButtonView::SetCooldown(double seconds) {
    availableAt = GetWorld().GetClock().RealTime() + seconds;
    // Out of sight only the deadline is kept; OnShown starts counting from it later.
    if (IsRunning()) OnShown();
}

void RewardedVideoButtonView::SetSlotmachineRunning(bool isRunning) {
    isSlotmachineRunning = isRunning;
    Refresh();
}

void RewardedVideoButtonView::SetSeen() {
    isSeen = true;
    // CountDown ends without another Refresh once the reward is seen, so the last look is drawn
    // here.
    Refresh();
}

Routine RewardedVideoButtonView::CountDown() {
    // The wait stands in the loop's step, so the first pass draws at once.
    for (; !isSeen; co_await Seconds(1)) {
        isAsked = false;
        Refresh();
    }
}

void RewardedVideoButtonView::Refresh() {
    const double left = availableAt - GetWorld().GetClock().RealTime();
    const bool isWaiting = left > 0 && !isSeen;
    button->SetInteractable(!isWaiting && !isAsked && !isSlotmachineRunning && !isSeen);
    // Without an end there is no time to write: the button is locked, but its pictures stay as
    // they were.
    if (isWaiting && std::isinf(left)) return;
    for (const auto& [name, isShown] : {std::pair{"Video_Active", !isWaiting && !isSeen}, {"Text_For_Free", !isWaiting},
                                        {"Video_Inactive", isWaiting || isSeen}, {"cooldown", isWaiting}})
        RequireChild(Object(), name).SetActive(isShown);
    if (isWaiting) SetLabelText(Object(), "cooldown", WriteSpan(left, SpanFormat::HOURS));
}

void RewardedVideoButtonMediator::UpdateListeners(bool toAdd) {
    // OnRegister serves as the listener too: it just reads the cooldown again.
    dispatcher->UpdateListener(toAdd, AdEvent::COOLDOWN_UPDATE, this, &RewardedVideoButtonMediator::OnRegister);
    view->onClicked.UpdateListener(toAdd, this, &RewardedVideoButtonMediator::OnClicked);
}

void RewardedVideoButtonMediator::OnClicked() {
    dispatcher->Dispatch(AdEvent::REWARDED_VIDEO_REQUESTED, ToShopLocation(view->adId));
}

} // namespace pino
