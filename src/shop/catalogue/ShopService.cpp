/*
 * Keeps the catalogue and brings it to the point where the shop can open. AddProducts lays the
 * offers out, starts a timeout and asks the store for prices; either the store's answer or the
 * timeout leads to Open. It does not reset initialized, so whoever waits for that flag clears it
 * before, as RequestProductsCommand does. Beside this, a routine started by Init watches for the
 * end of the sale and asks for new products then.
 */
#include "shop/catalogue/ShopService.h"

#include "events/ShopEvent.h"
#include "people/PlayerInfo.h"
#include "runtime/World.h"
#include "runtime/text/Localisation.h"
#include "shop/catalogue/ShopConfigService.h"
#include "wiring/EventDispatcher.h"

namespace pino {

// Call it once: each call starts another watch.
void ShopService::Init() {
    world->Routines().Start(WatchSale(this));
    world->System<Localisation>().onLanguageChanged.AddListener(this, &ShopService::WriteSaleDates);
}

void ShopService::WriteSaleDates() {
    if (!HasSaleDates()) return; // who still reads about the last sale sees when it was
    auto& texts = world->System<Localisation>();
    for (const auto& [name, time] : {std::pair("saleStarts", saleStart), std::pair("saleEnds", saleEnd)})
        texts.SetValue(name, texts.GetCulture().Date(time, DateFormat::DATE_TIME));
}

Routine ShopService::WatchSale(Ref<ShopService> self) {
    for (;;) {
        co_await UntilDue([self] {
            // With the service gone, 0 ends the wait at once and the routine can return.
            if (!self) return 0.0;
            const std::chrono::duration<double> left = self->saleEnd - self->world->GetClock().Now();
            return self->salesActive ? left.count() : NEVER;
        });
        if (!self) co_return;
        // Cleared before the event, so that listeners find the sale over. The answer to the new
        // request may set it again.
        self->salesActive = false;
        self->dispatcher->Dispatch(ShopEvent::RELOAD_PRODUCTS);
        co_await Seconds(60); // the service may say that it goes on: the device is ahead of it
    }
}

void ShopService::AddProducts(Products list) {
    products = std::move(list);
    std::vector<IStore::Offer> offers;
    for (const KavrinProduct& product : products)
        if (product.IsHardCurrency()) offers.push_back({product.id, product.nativeId});
    layout->Init(products);
    // The timeout of the former catalogue would otherwise open this one too early.
    world->Routines().Stop(waiting);
    waiting = world->Routines().Start(WaitForStore(this));
    store->Prepare(std::move(offers), {this, [this, number = ++catalogues](const IStore::Prices& prices) {
                                           if (number == catalogues) OnStoreReady(prices); // not those of a former one
                                       }});
}

void ShopService::BuyForOneself() {
    forAFriendReceiver = nullptr;
    // The exchange empties ownProducts first, so a second call changes nothing.
    if (!ownProducts.empty()) AddProducts(std::exchange(ownProducts, {}));
}

// Whatever the store does, the shop opens; prices that came late are shown then, too.
Routine ShopService::WaitForStore(Ref<ShopService> self) {
    co_await Seconds(storeTimeout);
    if (self) self->Open();
}

void ShopService::OnStoreReady(const IStore::Prices& prices) {
    // No answer leaves all offers in place with the client's prices. An empty list is an answer:
    // it removes every offer for real money.
    if (!prices) return Open();
    std::erase_if(products, [&](const KavrinProduct& product) {
        return product.IsHardCurrency() && !std::ranges::count(*prices, product.id, &IStore::Price::id);
    });
    // Only text and currency are taken over. The number in price stays, and the layout goes on
    // comparing by it.
    for (const auto& [id, text, currency] : *prices) {
        const auto product = std::ranges::find(products, id, &KavrinProduct::id);
        if (product == products.end()) continue;
        if (!text.empty()) product->localizedPriceString = text;
        if (!currency.empty()) product->isoCurrencyCode = currency;
    }
    // The layout holds copies and would still show the removed offers and old prices.
    layout->Init(products);
    Open();
}

// Can run twice for one catalogue, at the timeout and when late prices come, so listeners must
// bear a repeat.
void ShopService::Open() {
    initialized = true;
    dispatcher->Dispatch(ShopEvent::INITIALIZED);
}

// --- Questions

ShopService::Products ShopService::GetProducts(std::string_view location) const {
    Products found;
    std::ranges::copy_if(products, std::back_inserter(found), [=](const KavrinProduct& product) { return product.location == location; });
    return found;
}

// The first offer of the item, whatever its channel or price. The pointer is good only until the
// products change.
const KavrinProduct* ShopService::GetRepresentative(std::string_view itemId) const {
    const auto found = std::ranges::find(products, itemId, &KavrinProduct::itemId);
    return found == products.end() ? nullptr : &*found;
}

} // namespace pino
