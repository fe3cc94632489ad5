#include "shop/catalogue/CatalogueCommands.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "events/LobbyButtonEvent.h"
#include "events/ShopEvent.h"
#include "people/PlayerInfo.h"
#include "shop/ShopRequests.h"
#include "shop/catalogue/ShopService.h"

namespace pino {

std::vector<KavrinProduct> ReadProducts(const Json& list) {
    std::vector<KavrinProduct> products;
    for (const Json& each : list) {
        KavrinProduct product = KavrinProduct::Read(each);
        if (!product.itemId.empty() && product.paymentType != PaymentType::AUTO) products.push_back(std::move(product));
    }
    return products;
}

void InitShopCommand::Execute() { shop->Init(); }

void ForgetShopCommand::Execute() {
    shop->productHash.clear();
    shop->chipsOnly = false;
    shop->salesActive = false; // nobody is there who could ask what is sold after it
    shop->BuyForOneself();
}

void RequestProductsCommand::Execute() {
    // While the player buys for a friend, the shop shows what that one may get.
    if (shop->forAFriendReceiver)
        return dispatcher->Dispatch(ShopEvent::SELECTED_FOR_A_FRIEND, shop->forAFriendReceiver);
    Retain(Until::LOGOUT); // the limits of one player are not those of the next
    Send(ProductRequestParameters{.client = std::string(ClientCode(config->client)),
                                  .clientVersion = Version::OfThisProgram().ToString()});
}

void RequestProductsCommand::OnComplete(const Json& answer) {
    if (!Member(answer, "products").is_array()) return OnError(-1);
    if (shop->forAFriendReceiver) return Release(); // he was chosen meanwhile
    shop->isOutdated = false;
    ApplySale(answer); // also the same one: it ends by the service's clock
    const std::string hash = ReadText(answer, "hash");
    if (!hash.empty() && hash == shop->productHash) {
        Release();
        return dispatcher->Dispatch(ShopEvent::RELOADED_PRODUCTS);
    }
    shop->productHash = hash;
    shop->chipsOnly = ReadBool(answer, "chips_only");
    dispatcher->Dispatch(ShopEvent::CHECK_RESTRICTION);
    shop->initialized = false;
    shop->AddProducts(ReadProducts(Member(answer, "products")));
    RetainFor(WaitForShop());
}

void RequestProductsCommand::ApplySale(const Json& answer) {
    const auto read = [&](const char* name) { return Clock::WallTime(std::chrono::seconds(std::llround(ReadNumber(answer, name)))); };
    shop->saleStart = read("sale_starts");
    const double ends = ReadNumber(answer, "sale_ends");
    shop->saleEnd = ends > 0 && ends < 9e9 ? read("sale_ends") : ShopService::noEnd; // the clock does not reach the year 9999
    shop->salesActive = ReadNumber(answer, "sale_starts") > 0;
    shop->WriteSaleDates();
}

Routine RequestProductsCommand::WaitForShop() {
    co_await Seconds(0, [this] { return shop->initialized; });
    if (shop->GetProducts().empty())
        backend->Log(fmt::format("RequestProductsCommand::WaitForInit No products version: {} client: {}",
                                 config->gameVersion, EnumValue(config->client).Member()),
                     BackendLogType::CRITICAL);
    dispatcher->Dispatch(ShopEvent::RELOADED_PRODUCTS);
}

// What was here stays, and whatever follows goes on. Whoever comes to the shop asks again.
void RequestProductsCommand::OnError(int) {
    shop->isOutdated = true;
    shop->initialized = true;
    Release();
    dispatcher->Dispatch(AppEvent::REQUEST_FAILED, TriggeringEvent().Key());
}

// --- Limits

void CheckShopRestrictedCommand::Execute() {
    if (!shop->chipsOnly) return;
    const auto tell = [&world = *world, &dispatcher = *dispatcher] {
        auto& popup = ShowMessagePopup(world, MessagePopupMode::YES_NO, IconType::NEGATIVE,
                                       "lang/generic/attention", "lang/errors/codes/ERROR_SHOP_LIMITED_TO_CHIPS");
        popup.SetButtonTerm("lang/generic/okay");
        popup.SetNoButtonTerm("lang/lobby/contact_support/headline");
        popup.isClosable = false;
        popup.onDismiss.AddOnce(&popup, [&dispatcher] { dispatcher.Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP); });
        return &popup.Object();
    };
    news->Tell(tell, "limits of the shop");
}

} // namespace pino
