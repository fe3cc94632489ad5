/*
 * Draws one offer of the shop and sends a purchase request when it is tapped. ProductView holds
 * the data and draws what all tiles share, while a component of type IProductView inside the tile
 * draws what is special to chips, decks or premium time. ProductMediator marks what is owned,
 * writes prices anew when the catalogue, inventory, subscription, friend or language changes, and
 * passes on the cooldown of videos.
 */
#include "shop/screen/ProductView.h"

#include "connection/user/KavrinUser.h"
#include "core/text/Times.h"
#include "events/AdEvent.h"
#include "events/InventoryEvent.h"
#include "events/ShopEvent.h"
#include "events/UserEvent.h"
#include "integrations/ads/IAdService.h"
#include "profile/inventory/Inventory.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Particles.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/motion/Tweens.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "ui/Labels.h"

namespace pino {

// --- The tile

void ProductView::OnInstantiate() { Object().Require<Button>().onClick.AddListener(this, &ProductView::OnClick); }

void ProductView::Init(const KavrinProductViewData& newData) {
    // Kept first, because SetBadge and SetPrice read the offer from here, and SetPrice runs again
    // later without new data.
    data = newData;
    SetLabelTerm(Object(), "Text_Label", ToProductTerm(data.product.itemId), {data.product.amount});
    SetBadge();
    SetPrice();
}

void ProductView::Show(std::string_view child, bool isShown) {
    // Tiles differ in their parts, so a missing child is passed over; RequireChild is for those a
    // tile must have.
    if (SceneObject* found = Object().FindDeepChild(child)) found->SetActive(isShown);
}

void ProductView::SetBadge() {
    const bool isBestseller = data.product.bestseller, isBargain = data.product.IsSpecialOffer();
    SceneObject& star = RequireChild(Object(), "star");
    star.SetActive(isBestseller || isBargain);
    // An offer that is both a bestseller and a bargain is called a bestseller. A hidden star keeps
    // its old text.
    if (star.IsActive()) SetLabelTerm(star, isBestseller ? "lang/lobby/shop/bestseller" : "lang/lobby/shop/buy/on_sale");
}

// With all that depends on how the language writes numbers.
void ProductView::SetPrice() {
    // The inner view writes amounts, so it is filled again along with the prices.
    if (auto* content = Object().GetInChildren<IProductView>()) content->Init(data);
    const KavrinProduct& product = data.product;
    const auto& texts = GetWorld().System<Localisation>();
    const bool isForVideo = product.paymentType == PaymentType::REWARDED_VIDEO, isBargain = product.IsSpecialOffer();
    SetLabelText(RequireChild(Object(), "Text_Price"), product.PriceText(texts));
    SetLabelText(RequireChild(Object(), "Text_Special_Price"), product.PriceText(texts));
    SetLabelText(RequireChild(Object(), "Text_Old_Price"), product.OldPriceText(texts) + "*");
    // One of three looks: the video sign alone, the plain price alone, or the special price beside
    // the old one.
    Show("Text_Price", !isForVideo && !isBargain);
    Show("Text_Special_Price", !isForVideo && isBargain);
    Show("Text_Old_Price", !isForVideo && isBargain);
    Show("Rewarded_Video", isForVideo);
}

void ProductView::SetAlreadyBought(bool isBought) {
    // The flag matters because the mediator calls this again after ShowAsPicture, which would
    // bring the sign back.
    Show("Image_Already_Bought", isBought && !isPicture);
    RequireChild(Object(), "Text_Price").GetInChildren<Graphic>()->SetAlpha(isBought ? 0.6f : 1);
}

void ProductView::OnClick() {
    onPointerClick.Dispatch(data.product);
    SceneObject* clock = Object().FindDeepChild("cooldown");
    // The nudge starts from the current position. A second one begun halfway, say at 11 instead of
    // 10, would take 11 for the place of rest and leave the clock shifted.
    if (!clock || !clock->IsActive() || Tweens(*clock).AreRunning()) return; // from where it stands still
    Tweens(*clock).MoveX(clock->Position().x + 2.5f, 0.1).PingPong(2);
}

void ProductView::ShowAsPicture() {
    isPicture = true;
    Object().Require<Button>().SetEnabled(false);
    for (const char* part : {"Text_Price", "Text_Special_Price", "Text_Old_Price", "sub_bg", "Image_Already_Bought", "star"}) Show(part, false);
    if (auto* background = Object().Get<Graphic>()) background->SetEnabled(false);
    RequireChild(Object(), "Text_Label").Require<LayoutElement>().SetMinHeight(0); // no neighbours to stay level with
}

// --- Videos

void ProductView::SetCooldown(double seconds) {
    // Tiles without the parts for a video keep videoTime at 0, and OnShown then starts no
    // countdown for them.
    if (!Object().FindDeepChild("Text_For_Free")) return;
    videoTime = GetWorld().GetClock().RealTime() + seconds;
    OnShown();
}

void ProductView::OnShown() {
    // Stopped first, because both SetCooldown and a new showing come here, and two countdowns
    // would otherwise run side by side.
    StopRoutines();
    if (videoTime > 0) StartRoutine(CountDown());
}

Routine ProductView::CountDown() {
    for (;; co_await Seconds(1)) {
        const double left = videoTime - GetWorld().GetClock().RealTime();
        const bool isWaiting = left > 0;
        Show("Video_Active", !isWaiting);
        Show("Text_For_Free", !isWaiting);
        Show("Video_Inactive", isWaiting);
        Show("cooldown", isWaiting);
        // Left only after the parts were switched, so the last pass shows the video as available
        // before the routine ends.
        if (!isWaiting) co_return;
        SetLabelText(Object(), "cooldown", WriteSpan(left, SpanFormat::HOURS));
    }
}

// --- The rest of the client

void ProductMediator::OnRegister() {
    Refresh();
    RefreshCooldown();
}

void ProductMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue change : std::initializer_list<EnumValue>{
             ShopEvent::UNSELECTED_FOR_A_FRIEND, ShopEvent::SELECTED_FOR_A_FRIEND, ShopEvent::RELOADED_PRODUCTS, InventoryEvent::CHANGED,
             UserEvent::SUBSCRIPTION_CHANGED})
        dispatcher->UpdateListener(toAdd, change, this, &ProductMediator::Refresh);
    // Another language writes numbers differently; Refresh calls SetPrice, which writes them all
    // again.
    view->GetWorld().System<Localisation>().onLanguageChanged.UpdateListener(toAdd, this, &ProductMediator::Refresh);
    dispatcher->UpdateListener(toAdd, AdEvent::COOLDOWN_UPDATE, this, &ProductMediator::RefreshCooldown);
    view->onPointerClick.UpdateListener(toAdd, this, &ProductMediator::OnClick);
}

// What the player owns already, a friend may still lack.
void ProductMediator::Refresh() {
    const KavrinProduct& product = view->Product();
    // A running subscription marks the premium subscriptions of all lengths as bought, not only
    // the one that was chosen. Other goods are looked up by item in the inventory.
    const bool isSubscribed = product.category == ProductCategory::PREMIUM && product.IsSubscription() &&
                              user->Subscription().hasSubscription;
    const bool isOwned = isSubscribed || inventory->GetAmountOfProduct(product.itemId) > 0;
    view->SetAlreadyBought(!shop->forAFriendReceiver && isOwned);
    view->SetPrice();
}

void ProductMediator::RefreshCooldown() {
    const bool isVideo = view->Product().paymentType == PaymentType::REWARDED_VIDEO;
    // Tiles stand in the shop, so the shop's own video is asked about, not those of the slot
    // machine or the daily reward.
    if (isVideo && ads->IsExisting(AdId::REWARDED_VIDEO)) view->SetCooldown(ads->Cooldown(AdId::REWARDED_VIDEO));
}

void ProductMediator::OnClick(const KavrinProduct& product) {
    // Videos take this way too; RewardedVideoRequestCommand ends in the same event.
    dispatcher->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(product));
}

// --- The kinds

void ChipsProductView::Init(const KavrinProductViewData& data) {
    RequireChild(Object(), "Icon").Require<Image>().SetSprite(GetWorld().System<Sprites>().Get(data.icon));
    // The plain amount, while the effect below has a rate one above its strength: strength 0 still
    // gives a rate of 1.
    SetLabelNumber(Object(), "Text_Amount", data.product.amount);
    if (SceneObject* sparkling = Object().FindDeepChild("Sparkling"))
        sparkling->Require<Particles>().SetRate(float(data.effectStrength + 1));
}

void DecksProductView::Init(const KavrinProductViewData& data) {
    RequireChild(Object(), "Icon").Require<Image>().SetSprite(GetWorld().System<Sprites>().Get(data.icon));
    // Emptied on purpose, so no earlier text of the label stays visible.
    SetLabelText(Object(), "Text_Amount", "");
}

void PremiumProductView::Init(const KavrinProductViewData& data) {
    const KavrinProduct& product = data.product;
    const std::string& id = product.itemId;
    std::string term = "lang/time/days";
    // "sub_week" becomes the term ending in premium_subscription_week; an id that matches none of
    // the three keeps the term for days.
    for (const char* period : {"week", "month", "year"})
        if (id == std::string("sub_") + period) term = std::string("lang/lobby/shop/premium_subscription_") + period;
    SetLabelTerm(Object(), "Text_Amount", term, {ToDays(product.amount)});

    // Month and year are told by their id, everything else by its amount: below 25 gives 0, 25 to
    // 40 gives 1, more gives 2. An amount of 30 thus shines with alpha 90/255 and sparkles at rate
    // 2.
    const int level = id == "sub_month" ? 1 : id == "sub_year" ? 2 : product.amount < 25 ? 0 : product.amount <= 40 ? 1 : 2;
    SceneObject *shine = Object().FindDeepChild("Image_Shine"), *sparkling = Object().FindDeepChild("Sparkling");
    if (!shine || !sparkling) return;
    // Both tables are indexed by level, so a further level needs an entry in each.
    constexpr float alphas[] = {0, 90 / 255.0f, 180 / 255.0f}, rates[] = {0.5f, 2, 5};
    shine->SetActive(level > 0);
    shine->Require<Image>().SetAlpha(alphas[level]);
    sparkling->Require<Particles>().SetRate(rates[level]);
}

} // namespace pino
