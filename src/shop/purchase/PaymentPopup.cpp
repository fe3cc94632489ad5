/*
 * Asks the player to confirm an offer that costs chips. Init puts the picture of the offer into
 * the popup, shows the parts that suit its category and words the texts for the player or for a
 * friend. Nothing is paid here: the button only sends onBuyForChips, and whoever listens does the
 * rest.
 */
#include "shop/purchase/PaymentPopup.h"

#include "core/assets/Library.h"
#include "core/popups/TimeShown.h"
#include "core/text/Icons.h"
#include "core/views/PopupContainer.h"
#include "people/PlayerInfo.h"
#include "shop/screen/ProductView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// Makes a new tile with each call and removes none, so call it once for a popup.
void ShowOffer(const SceneObject& popup, const KavrinProductViewData& offer) {
    auto& tile = Library::Make<ProductView>(offer.tile, RequireChild(popup, "Container_Product"));
    tile.Init(offer);
    tile.ShowAsPicture();
}

void PaymentPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    OnClick(*this, "Button_Buy", &PaymentPopupView::OnBuy);
    TimeShown::GiveTimeToRead(RequireChild(Object(), "Button_Buy"));
}

void PaymentPopupView::Init(const KavrinProductViewData& offer, const PlayerInfo* receiver, bool hasSaleDates) {
    const KavrinProduct& product = offer.product;
    const auto show = [&](const char* name, bool isShown) { RequireChild(Object(), name).SetActive(isShown); };
    const auto tell = [&](const char* name, const std::string& term) {
        // For a friend "conditions_decks" becomes "conditions_decks_friend", with his name filled
        // in: a term given to this needs both forms.
        if (receiver) SetLabelTerm(Object(), name, term + "_friend", {receiver->name});
        else SetLabelTerm(Object(), name, term);
    };
    const bool isMisc = product.category == ProductCategory::MISC;
    ShowOffer(Object(), offer);
    show("Container_Sale", product.IsSpecialOffer() && hasSaleDates);
    show("Text_Deck_Disclaimer", product.category == ProductCategory::DECK);
    show("Container_Ad_Free", isMisc);
    show("Text_Footer", isMisc);
    const char* conditions = product.category == ProductCategory::CHIP      ? "lang/lobby/shop/conditions_tables"
                             : product.category == ProductCategory::DECK    ? "lang/lobby/shop/conditions_decks"
                             : product.category == ProductCategory::PREMIUM ? "lang/lobby/shop/conditions_premium"
                                                                            : nullptr;
    // Hidden for categories without conditions, such as MISC, and for subscriptions of whatever
    // category.
    show("Text_Conditions", conditions && !product.IsSubscription());
    // The null must stop here, as no std::string can be made from it.
    if (conditions) tell("Text_Conditions", conditions);
    // From here on texts are set even where their part is hidden; the switches above alone decide
    // what is seen.
    tell("Text_Deck_Disclaimer", "lang/lobby/shop/deck_disclaimer");
    tell("Text_What", "lang/lobby/shop/ad_free/what");
    tell("Text_Videos", "lang/lobby/shop/ad_free/videos");
    SetLabelText(RequireChild(Object(), "Text_Chips_Price"), GetWorld().System<Localisation>().GetCulture().Number(product.price) + Markup(" ") + Icon(TextIcon::CHIP));
}

void PaymentPopupView::OnBuy() {
    // Sent before the popup goes, since the signal is a member of it.
    onBuyForChips.Dispatch();
    Object().Destroy();
}

} // namespace pino
