#pragma once
#include <map>
#include <memory>
#include <vector>

#include "base/Clock.h"
#include "integrations/store/IStore.h"
#include "runtime/Routine.h"
#include "shop/catalogue/KavrinProduct.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class ShopConfigService;
class World;
struct PlayerInfo;
struct PurchaseRequest;

// The catalogue, and what all of the shop must know: one for all contexts.
class ShopService : public Injectable, public Tracked {
public:
    using Products = std::vector<KavrinProduct>;
    static constexpr double storeTimeout = 3;
    static constexpr auto noEnd = Clock::WallTime::max(); // of a sale: the service has not told any yet

    void Init(); // once, at the start: watches for the end of sales
    void WriteSaleDates(); // for the texts that tell them

    // --- The catalogue, replaced as a whole, with its layout
    // The store then tells what it sells. At the latest after a timeout the shop can be shown: INITIALIZED.
    void AddProducts(Products list);

    const Products& GetProducts() const { return products; }
    Products GetProducts(std::string_view location) const;
    const KavrinProduct* GetRepresentative(std::string_view itemId) const; // its first offer, or none

    void BuyForOneself(); // again: from what was on offer before the presents

    // --- State
    bool initialized = false; // the shop may be shown
    bool chipsOnly = false;   // the service lets this player pay with nothing else
    bool salesActive = false;
    Clock::WallTime saleStart, saleEnd;
    bool HasSaleDates() const { return salesActive && saleEnd != noEnd; }
    std::string productHash;                        // of the catalogue that is here
    bool isOutdated = false;                        // it may be: the last question for a newer one had no answer
    std::shared_ptr<PlayerInfo> forAFriendReceiver; // gets what is bought now; none: the player himself
    Products ownProducts; // meanwhile: what the player was offered himself
    std::vector<std::weak_ptr<PurchaseRequest>> payments; // that have no answer yet
    std::shared_ptr<PurchaseRequest> unpaidVideo; // the last one that was seen, until the service has answered

private:
    void OnStoreReady(const IStore::Prices& prices);
    void Open();
    static Routine WaitForStore(Ref<ShopService> self);
    static Routine WatchSale(Ref<ShopService> self);

    Inject<EventDispatcher> dispatcher{this};
    Inject<IStore> store{this};
    Inject<ShopConfigService> layout{this};
    Inject<World> world{this};

    Products products;
    int catalogues = 0; // so far
    RoutineHandle waiting;
};

} // namespace pino
