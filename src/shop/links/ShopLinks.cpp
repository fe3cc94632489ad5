#include "shop/links/ShopLinks.h"

#include <nlohmann/json.hpp>

#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/Deeplink.h"
#include "core/popups/MessagePopupView.h"
#include "events/ShopEvent.h"
#include "profile/inventory/Inventory.h"
#include "shop/ItemEffectData.h"
#include "shop/ShopRequests.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"

namespace pino {

std::optional<std::string> ShopPrices::PriceOf(const std::string& itemId) const {
    const KavrinProduct* product = shop->GetRepresentative(itemId);
    return product ? std::optional(product->PriceText(*texts).Plain()) : std::nullopt;
}

void PurchaseDeeplinkCommand::Execute() {
    const auto& link = Data<Deeplink>();
    const auto report = [&](const char* event, const std::string& error) {
        backend->Log(event, {{"deeplink", link.originalLink}, {"error", error}}, BackendLogType::ERROR);
    };
    if (!link.Has("product")) return report("Deeplink_Format_Error", "parameter product not defined in deeplink");
    const std::string& item = link.Argument("product");
    if (const KavrinProduct* product = shop->GetRepresentative(item))
        return dispatcher->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(*product));
    report("Deeplink_Unknown_Product_Error", "product " + item + " not known to current client");
}

void DeepLinkCommand::Execute() { Send(DeepLinkParameters{.token = Data<std::string>()}); }

void DeepLinkCommand::OnError(int errorCode) {
    // A reward that could not be asked for still waits.
    if (errorCode != -1) config->deepLinkQuery.clear();
    BackendRequestCommand::OnError(errorCode);
}

void DeepLinkCommand::OnComplete(const Json& answer) {
    config->deepLinkQuery.clear();
    const std::string item = ReadText(answer, "itemId");
    itemCategory = ToProductCategory(item);
    if (itemCategory == ProductCategory::DECK) inventory->Receive(ToInventoryId(item));
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessageTerm("lang/message/codes/REWARD_LINK_COLLECTED", {{"0", ToProductTranslation(item, *texts)}});
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, &DeepLinkCommand::OnClick);
    Release();
}

void DeepLinkCommand::OnClick() {
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
    dispatcher->Dispatch(ShopEvent::ITEM_RECEIVE, ItemEffectData{.category = itemCategory});
}

} // namespace pino
