#include "shop/links/ShopLinks.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/IDeeplinkService.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "events/ShopEvent.h"
#include "profile/inventory/Inventory.h"
#include "runtime/draw/Sprites.h"
#include "shop/ItemEffectData.h"
#include "shop/ShopRequests.h"
#include "shop/catalogue/ShopConfigService.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "wiring/BaseContext.h"

namespace pino {

std::optional<std::string> ShopPrices::PriceOf(const std::string& itemId) const {
    const KavrinProduct* product = shop->GetRepresentative(itemId);
    if (!product) return std::nullopt;
    return std::string(Trimmed(product->PriceText(*texts).Plain())); // without the icon of chips, and the blank before it
}

void PurchaseDeeplinkCommand::Execute() {
    if (!Needs("product")) return;
    Retain(Until::LOGOUT);
    RetainFor(Purchase());
}

Routine PurchaseDeeplinkCommand::Purchase() {
    // The catalogue may come later than the player, who goes elsewhere if it takes too long.
    co_await Until([this] { return Context().IsDestroyed() || !shop->GetProducts().empty(); }, 20);
    // ... or has begun to play, and would lose his place by buying.
    co_await Seconds(0, [this] { return Context().IsDestroyed() || links->IsFollowing(); });
    if (Context().IsDestroyed()) co_return;
    if (shop->forAFriendReceiver) dispatcher->Dispatch(ShopEvent::UNSELECTED_FOR_A_FRIEND); // the offer is for himself
    const std::string& item = Link().Argument("product");
    if (const KavrinProduct* product = shop->GetRepresentative(item))
        dispatcher->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(*product));
    else
        backend->Log("Deeplink_Unknown_Product_Error",
                     {{"deeplink", Link().originalLink}, {"error", "product " + item + " not known to current client"}},
                     BackendLogType::ERROR);
}

void DeepLinkCommand::Execute() { Send(DeepLinkParameters{.token = Data<std::string>()}); }

void DeepLinkCommand::OnError(int errorCode) {
    // Without an answer the reward still waits, or is here already.
    if (errorCode == -1) server->Send(ServerCommandTypes::RELOAD_MY_USER);
    else config->deepLinkQuery.clear();
    BackendRequestCommand::OnError(errorCode);
}

void DeepLinkCommand::OnComplete(const Json& answer) {
    // Told already: whoever has come to the lobby again before the answer gets it twice.
    if (std::exchange(config->deepLinkQuery, {}).empty()) return Release();
    if (answer.contains("doneBefore")) { // the first answer, which named the reward, was lost
        news->Tell({.messageTerm = MessageTerm(MessageCode::REWARD_LINK_COLLECTED, false)});
        return Release();
    }
    const std::string item = ReadText(answer, "itemId");
    if (item.empty()) return RejectAnswer();
    const ProductCategory category = ToProductCategory(item);
    const ItemEffectData reward{world->System<Sprites>().Get(looks->GetItemConfig({.itemId = item, .category = category}).icon), category};
    if (category == ProductCategory::DECK) inventory->Receive(ToInventoryId(item));
    news->Tell([&world = *world, &server = *server, &events = *dispatcher, reward, name = ToProductTranslation(item, *texts)] {
        auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
        popup.SetMode(MessagePopupMode::OKAY);
        popup.SetHeadlineTerm("lang/generic/info");
        popup.SetMessageTerm(MessageTerm(MessageCode::REWARD_LINK_COLLECTED, !name.empty()), {name});
        popup.isClosable = false;
        popup.onConfirm.AddOnce(&popup, [&server, &events, reward] {
            server.Send(ServerCommandTypes::RELOAD_MY_USER);
            events.Dispatch(ShopEvent::ITEM_RECEIVE, reward);
        });
        return &popup.Object();
    });
    Release();
}

} // namespace pino
