/*
 * Explains the terms of a premium subscription before the player agrees to it. Init fills in the
 * offer, the price and the texts for its period; the button then signals onSubscribe, which leads
 * on to the store, and closes the popup.
 */
#include "shop/purchase/SubscriptionPopup.h"

#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "shop/catalogue/ShopConfigService.h"
#include "shop/purchase/PaymentPopup.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void SubscriptionExplanationPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    OnClick(*this, "Button_Subscribe", &SubscriptionExplanationPopupView::OnSubscribe);
    TimeShown::GiveTimeToRead(RequireChild(Object(), "Button_Subscribe"));
}

void SubscriptionExplanationPopupView::Init(const KavrinProductViewData& offer) {
    ShowOffer(Object(), offer);
    const auto& texts = GetWorld().System<Localisation>();
    const Markup price = offer.product.PriceText(texts);
    std::string period;
    for (const char* unit : {"week", "month", "year"}) {
        // The id chooses the texts: "sub_month" gives the term "lang/time/months" with the number
        // 1, and the terms under "month/". Any other id leaves the period empty and the starting
        // text and bullets untouched.
        if (offer.product.itemId != std::string("sub_") + unit) continue;
        period = texts.Translate("lang/time/" + std::string(unit) + "s", {1});
        const std::string terms = "lang/lobby/shop/premium_subscription_popup/" + std::string(unit) + "/";
        SetLabelTerm(Object(), "Text_Starting", terms + "starting", {price});
        for (const char* bullet : {"bullet_1", "bullet_2", "bullet_3"})
            SetLabelTerm(Object(), "Text_" + std::string(bullet), terms + bullet);
    }
    SetLabelTerm(Object(), "Text_Popup_Headline", "lang/lobby/shop/premium_subscription_popup/headline", {period});
}

void SubscriptionExplanationPopupView::OnSubscribe() {
    // Dispatched first, as the signal belongs to the view that Destroy takes away.
    onSubscribe.Dispatch();
    Object().Destroy();
}

} // namespace pino
