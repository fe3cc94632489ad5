#include "shop/friends/GiftCommands.h"

#include "core/config/AppConfig.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/ScreenModel.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "people/PlayerInfo.h"
#include "shop/ShopRequests.h"
#include "shop/catalogue/CatalogueCommands.h"
#include "shop/catalogue/ShopService.h"

namespace pino {

void SelectForAFriendCommand::Execute() {
    receiver = Data<std::shared_ptr<PlayerInfo>>();
    before = std::exchange(shop->forAFriendReceiver, receiver);
    BackendRequest question = GiftableItemsParameters{.client = std::string(ClientCode(config->client)), .friendId = receiver->uid, .withChips = 1};
    if (before == receiver) question.action.kind = BackendAction::BACKGROUND; // nothing covers the thanks for a present
    Send(question);
}

void SelectForAFriendCommand::OnComplete(const Json& answer) {
    if (!Member(answer, "items").is_array()) return RejectAnswer();
    if (shop->forAFriendReceiver == receiver) {
        if (shop->ownProducts.empty()) shop->ownProducts = shop->GetProducts();
        shop->productHash.clear(); // the player's own catalogue is no longer here
        if (before != receiver) dispatcher->Dispatch(ShopEvent::CHECK_RESTRICTION); // not after each present
        shop->AddProducts(ReadProducts(Member(answer, "items")));
        dispatcher->Dispatch(ShopEvent::RELOADED_PRODUCTS);
        if (before != receiver) dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::FOR_A_FRIEND); // who gets it is in sight
    }
    BackendRequestCommand::OnComplete(answer);
}

// What was here stays, for whom it was.
void SelectForAFriendCommand::OnError(int) {
    if (shop->forAFriendReceiver == receiver) shop->forAFriendReceiver = before;
    shop->initialized = true;
    dispatcher->Dispatch(ShopEvent::RELOADED_PRODUCTS);
    Release();
}

void UnselectForAFriendCommand::Execute() {
    shop->BuyForOneself();
    dispatcher->Dispatch(ShopEvent::RELOAD_PRODUCTS);
    if (screens->Screen() == AppScreen::SHOP)
        ShowNotice(*world, "lang/lobby/shop/buy/buy_for_myself").SetHeadlineTerm("lang/generic/info");
}

void EndGiftModeCommand::Execute() {
    // Such as to the deck that he has pressed in his settings.
    const bool isLed = TriggeringEvent().Key() == ShopEvent::JUMP_TO_CATEGORY && Data<ProductCategory>() != ProductCategory::FOR_A_FRIEND;
    if (!shop->forAFriendReceiver || (screens->Screen() == AppScreen::SHOP && !isLed)) return;
    if (screens->Screen() == AppScreen::LOGIN) shop->BuyForOneself(); // the next login asks for the catalogue
    else dispatcher->Dispatch(ShopEvent::UNSELECTED_FOR_A_FRIEND);
}

void NoFriendsCommand::Execute() {
    ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::FRIENDS, "lang/lobby/shop/buy_for_friend/headline",
                     "lang/lobby/shop/buy_for_friend/no_friends");
}

} // namespace pino
