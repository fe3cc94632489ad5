#pragma once
#include <vector>

#include "core/assets/AssetIds.h"
#include "runtime/text/Localisation.h"
#include "shop/catalogue/KavrinProduct.h"
#include "wiring/Inject.h"

namespace pino {

class World;

// How an offer looks.
struct KavrinProductViewData {
    KavrinProduct product;
    std::string icon; // what Sprites calls it: it is drawn when somebody looks
    TemplateId tile = TemplateId::NONE;
    int effectStrength = 0; // the place of the offer among its like: the further, the more it glitters

    bool operator==(const KavrinProductViewData&) const = default;
};

// What the player reads after a purchase.
struct PurchaseSuccessTexts {
    std::string headlineTerm, messageTerm;
    TextValues::Item variable;
    std::string buttonTerm;
};

// Which offers stand where in the shop, and how they look: one for all contexts.
class ShopConfigService : public Injectable {
public:
    // A section of the shop. Without a block it is not shown.
    struct Group {
        ProductCategory category;
        TemplateId block = TemplateId::NONE;
        const char* term = nullptr; // of its headline
        std::vector<KavrinProductViewData> items = {}; // of each item the cheapest offer for real money, and all others
    };

    void Init(const std::vector<KavrinProduct>& products);
    static ProductCategory GetCategoryGroup(ProductCategory category);
    const Group* GetGroup(ProductCategory category) const;
    // Also of offers that are not in the catalogue.
    KavrinProductViewData GetItemConfig(const KavrinProduct& product) const;
    // Another offer of the same item may be the cheaper one.
    bool IsVisibleInShopForCategory(const KavrinProduct& product) const;
    PurchaseSuccessTexts GetSuccessTexts(const KavrinProduct& product) const;
    // The name of what counts such things in the lobby: bought ones fly there.
    static const char* GetEffectTarget(const KavrinProduct& product);

private:
    Inject<World> world{this};
    std::vector<Group> groups;
};

} // namespace pino
