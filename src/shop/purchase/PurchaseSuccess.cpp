/*
 * Shows the player what he has bought, or what was given to or by a friend. The commands prepare
 * texts and picture and hand the news service a function that creates the popup. The view has two
 * modes, Init for the player's own purchase and InitGift for presents. Only in the first does the
 * okay button signal the mediator, which sends the item on its way with ITEM_RECEIVE. Decks are
 * also put into the inventory here, apart from the popup.
 */
#include "shop/purchase/PurchaseSuccess.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "core/screens/TransitionService.h"
#include "core/views/PopupContainer.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "profile/inventory/Inventory.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/motion/Tweens.h"
#include "shop/ItemEffectData.h"
#include "shop/purchase/PurchaseRequest.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// --- The popup

void PurchaseSuccessPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_OK", &PurchaseSuccessPopupView::OnOkay);
}

void PurchaseSuccessPopupView::Init(const KavrinProductViewData& newData, const PurchaseSuccessTexts& texts) {
    data = newData;
    SceneObject& picture = RequireChild(Object(), "Image_Purchase");
    picture.Require<Image>().SetSprite(GetWorld().System<Sprites>().Get(data.icon));
    picture.SetScale({0.4f, 0.4f, 1});
    // Grows from 0.4 to full size, and OUT_BACK carries it a little beyond before it settles.
    Tweens(picture).Scale(1, 0.5).With(Ease::OUT_BACK);
    SetLabelTerm(Object(), "Text_Popup_Headline", texts.headlineTerm);
    SetLabelTerm(Object(), "Text_Message", texts.messageTerm, {texts.variable});
    SetLabelTerm(Object(), "Button_OK", texts.buttonTerm);
}

void PurchaseSuccessPopupView::InitGift(const KavrinProductViewData& newData, const std::string& headline,
                                        const std::string& message, const TextValues& values) {
    isForAFriendMode = true;
    Init(newData, {headline, message, "", "lang/generic/okay"});
    // Init can fill in only one variable and has left it empty, so the message is set once more
    // with all the values.
    SetLabelTerm(Object(), "Text_Message", message, values);
}

// The mediator's Close comes here too, so closing the popup does the same as the button. The
// signal goes out before Destroy, while the view still has the data that the mediator reads.
void PurchaseSuccessPopupView::OnOkay() {
    if (!isForAFriendMode) onOkay.Dispatch();
    Object().Destroy();
}

void PurchaseSuccessPopupMediator::UpdateListeners(bool toAdd) {
    view->onOkay.UpdateListener(toAdd, this, &PurchaseSuccessPopupMediator::OnOkay);
    // A logout destroys the popup without onOkay, so nothing flies into the lobby of a player who
    // has left.
    dispatcher->UpdateListener(toAdd, ProfileEvent::LOGOUT, this, &PurchaseSuccessPopupMediator::OnLogout);
}

// However the popup ends, the screens fade again.
void PurchaseSuccessPopupMediator::OnRegister() {
    // OnRemove asks the same question before it switches the mode off. The view's mode must
    // therefore not change in between, or the two calls no longer match.
    if (view->IsOwnPurchase()) transition->SetErrorMode(true);
}
void PurchaseSuccessPopupMediator::OnRemove() {
    if (view->IsOwnPurchase()) transition->SetErrorMode(false);
}

void PurchaseSuccessPopupMediator::OnOkay() {
    const KavrinProductViewData& data = view->Data();
    dispatcher->Dispatch(ShopEvent::ITEM_RECEIVE, ItemEffectData{view->GetWorld().System<Sprites>().Get(data.icon), data.product.category, data.product});
}

// --- Who opens it

void PurchaseSuccessPopupCommand::Execute() {
    const auto& request = Data<PurchaseRequestPtr>();
    if (request->product.location == ShopLocation::DAILY_REWARD) return; // that has a popup of its own
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_PURCHASE_SUCCESS);
    // The function may run after this command is gone, so it holds copies of receiver, data and
    // texts, and a reference to the world, but not the command itself.
    news->Tell([&world = *world, receiver = request->receiver, data = layout->GetItemConfig(request->product),
                texts = layout->GetSuccessTexts(request->product)] {
        auto& popup = Library::Make<PurchaseSuccessPopupView>(TemplateId::POPUP_PURCHASE_SUCCESS, world);
        // With a receiver the player is the giver: he reads that his friend has got it, and
        // nothing flies.
        if (receiver) popup.InitGift(data, texts.headlineTerm, "lang/lobby/shop/success_friend", {receiver->name});
        else popup.Init(data, texts);
        return &popup.Object();
    });
}

void ReceiveItemCommand::Execute() {
    const auto& request = Data<PurchaseRequestPtr>();
    // Only decks without a receiver are added; a present belongs in the friend's inventory.
    if (!request->receiver && request->product.category == ProductCategory::DECK)
        inventory->Receive(ToInventoryId(request->product.itemId));
}

void FromAFriendPopupCommand::Execute() {
    const auto& config = Data<MessagePopupConfig>();
    const auto& texts = world->System<Localisation>();
    // The first parameter is the id of the item. Whether it has a translated name decides between
    // the popup with a picture and a plain message.
    const std::string item = config.messageParams.empty() ? "" : config.messageParams[0], name = ToProductTranslation(item, texts);
    if (name.empty()) { // the service says nothing, or has new things to give
        // The config of the event is const, so the other term goes into a copy.
        MessagePopupConfig unnamed = config;
        unnamed.messageTerm = MessageTerm(config.messageCode, false);
        return news->Tell(std::move(unnamed));
    }
    // There is no catalogue entry at hand, so the product is built from what its id tells:
    // category and amount. That is what GetItemConfig gets to work with.
    KavrinProduct product;
    product.itemId = item;
    product.category = ToProductCategory(item);
    product.amount = ToProductAmount(item);
    // Done now and not in the popup, so the deck is there even if the news is shown later.
    if (product.category == ProductCategory::DECK) inventory->Receive(ToInventoryId(item));
    std::vector<TextValues::Item> values{name};
    // The name takes the place of the id, the other parameters follow, and the giver comes last.
    // From an id and "3", sent by Ann, come the name, "3" and "Ann". The order must fit the
    // placeholders of the message.
    values.insert(values.end(), config.messageParams.begin() + 1, config.messageParams.end());
    const bool isNamed = config.player && !config.player->name.empty(); // his account may be gone
    values.emplace_back(isNamed ? config.player->name : texts.Translate("lang/generic/somebody"));
    news->Tell([&world = *world, config, gift = layout->GetItemConfig(product), words = TextValues().SetAll(values)] {
        auto& popup = Library::Make<PurchaseSuccessPopupView>(TemplateId::POPUP_PURCHASE_SUCCESS, world);
        popup.InitGift(gift, config.headlineTerm, config.messageTerm, words);
        return &popup.Object();
    });
}

} // namespace pino
