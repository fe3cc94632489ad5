/*
 * Checks how offers become a shop: what an item's id says about it, how the service's JSON is
 * read, how prices are written and which offers are shown. The fixture starts a small context with
 * the real shop services and a store that answers only when a test tells it to. Products go either
 * to ShopService, which asks the store for prices, or to ShopConfigService, which sorts them into
 * sections and decides what is visible.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "runtime/text/Localisation.h"
#include "shop/catalogue/ShopConfigService.h"
#include "shop/catalogue/ShopService.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

// Keeps the callbacks in the order of asking, so a test can answer any request at any time.
// Purchases are never answered.
struct SlowStore : IStore {
    std::vector<Callback<const Prices&>> asked;
    void Prepare(std::vector<Offer>, Callback<const Prices&> onReady) override { asked.push_back(std::move(onReady)); }
    void Purchase(const Order&, Callback<Result>) override {}
};

struct ShopContext : BaseContext {
    ShopContext() : BaseContext(ContextType::APP) {}
    void mapBindings() override {
        BindCrossContextSingleton<IStore, SlowStore>();
        Bind<ShopService>().ToSingleton();
        // The world's own Localisation, so that services and tests speak the same language.
        Bind<Localisation>().ToValue(GetWorld().System<Localisation>());
        Bind<ShopConfigService>().ToSingleton();
    }
};
struct ShopRoot : BaseRoot {
    void OnInstantiate() override { StartContext<ShopContext>(*this); }
};

struct CatalogueTest : testing::Test {
    CatalogueTest() {
        root = &world.CreateRoot("root").AddComponent<ShopRoot>();
        // The root starts its context in OnInstantiate, so the world has to settle before the
        // context is asked for a service.
        world.Settle();
        layout = root->Context()->GetInstance<ShopConfigService>();
    }
    // Read takes category and amount from the id, so "chips100" gives CHIP and 100. The other
    // fields are set directly and bypass the reading of channels and places. For money, the price
    // is in cents.
    static KavrinProduct Offer(int id, const char* item, PaymentType type, int price, const char* location = "shop") {
        KavrinProduct product = KavrinProduct::Read({{"itemId", item}});
        product.id = id, product.paymentType = type, product.price = price, product.location = location;
        return product;
    }
    Clock clock;
    World world{clock};
    ShopRoot* root;
    std::shared_ptr<ShopConfigService> layout;
};

using enum ProductCategory;
using enum PaymentType;

// The digits in an id are the amount, or 1 where there are none. Premium counts hours: 720 are 30
// days, 30 are 1 day, and a single hour is still called 1 day. A deck is one piece whatever its
// number, which only chooses the name; an unknown number gets a general one.
TEST_F(CatalogueTest, ItemsAreKnownByTheirIds) {
    const auto& texts = world.System<Localisation>();
    const struct {
        const char* id;
        ProductCategory category;
        int amount;
        const char* name;
    } items[] = {{"chips5000_bonus", CHIP, 5000, "5,000 chips"}, {"specialoffer_chips20000", CHIP, 20000, "20,000 chips"},
                 {"h30", PREMIUM, 30, "1 day Premium"},         {"h720", PREMIUM, 720, "30 days Premium"},
                 {"sub_month", PREMIUM, 1, "1 day Premium"},    {"spins10", SPINS, 10, "10 free spins"},
                 {"adFree99", MISC, 99, "7 days without ads"},   {"it_deck3", DECK, 1, "French classic"},
                 {"it_bundle_ass", DECK, 1, "All classic decks"}, {"it_deck99", DECK, 1, "French"},
                 {"it_deck-3", DECK, 1, "French classic"},
                 {"hello", PREMIUM, 1, "1 day Premium"},        {"what", NONE, 1, ""}};
    for (const auto& item : items) {
        EXPECT_EQ(ToProductCategory(item.id), item.category) << item.id;
        EXPECT_EQ(ToProductAmount(item.id), item.amount) << item.id;
        EXPECT_EQ(ToProductTranslation(item.id, texts), item.name);
    }
}

// Numbers may come as strings, and "14" counts like 14. A channel's name must be in capitals, so
// "chips" ends as -1, like the unknown 99. A category or amount that is sent wins over the one in
// the id: "h24" becomes a deck, three pieces. A missing place reads as other.
TEST_F(CatalogueTest, OffersAreReadAsTheServiceLikesToWriteThem) {
    const struct {
        Json json;
        std::string expected; // channel, category, amount, location
    } offers[] = {{{{"itemId", "chips10"}}, "0 3 10 other"},
                  {{{"itemId", "h24"}, {"payment_type", "CHIPS"}, {"location", 1}}, "14 1 24 slot_machine"},
                  {{{"itemId", "h24"}, {"payment_type", "chips"}, {"location", "1"}}, "-1 1 24 slot_machine"},
                  {{{"itemId", "h24"}, {"payment_type", 99}, {"location", "lobby"}}, "-1 1 24 lobby"},
                  {{{"itemId", "h24"}, {"payment_type", "14"}, {"category", "deck"}, {"amount", 3}}, "14 5 3 other"}};
    for (const auto& [json, expected] : offers) {
        const KavrinProduct offer = KavrinProduct::Read(json);
        EXPECT_EQ(fmt::format("{} {} {} {}", int(offer.paymentType), int(offer.category), offer.amount, offer.location), expected);
    }
    // Text is true unless it says false, whatever its case and the spaces around it. That is why
    // "no" counts as true.
    for (const auto& [flag, isBestseller] : {std::pair<Json, bool>(1, true), {"no", true}, {0, false}, {" False ", false}, {nullptr, false}})
        EXPECT_EQ(KavrinProduct::Read({{"bestseller", flag}}).bestseller, isBestseller) << flag;
    auto& texts = world.System<Localisation>();
    texts.SetLanguage("de");
    EXPECT_EQ(Offer(1, "chips10", STEAM, 499).PriceText(texts).Plain(), "4,99€");
    // Only the number is compared; what stands for the chips after it is left open.
    EXPECT_EQ(Offer(1, "h24", CHIPS, 25000).PriceText(texts).Plain().substr(0, 7), "25.000 ");
}

// He looks at what a friend may get, and comes back to his own shop before the store has answered.
TEST_F(CatalogueTest, AStoresLateAnswerLeavesTheNextCatalogueWhole) {
    auto& shop = *root->Context()->GetInstance<ShopService>();
    // The cast holds because ShopContext binds IStore to SlowStore.
    auto& store = static_cast<SlowStore&>(*root->Context()->GetInstance<IStore>());
    shop.AddProducts({Offer(1, "h24", GOOGLE_PLAY_IAP, 99)});
    shop.AddProducts({Offer(1, "h24", GOOGLE_PLAY_IAP, 99), Offer(2, "chips10", GOOGLE_PLAY_IAP, 99)});
    // Request 0 belongs to the first catalogue, which knew one product, and request 1 to the
    // second. The old answer must not shrink the new list to one, and an empty price must not
    // remove product 2.
    for (const auto& [answer, prices] : {std::pair(0, IStore::Prices({{1, "", ""}})), {1, IStore::Prices({{1, "0.89 €", "EUR"}, {2, "", ""}})}}) {
        store.asked[std::size_t(answer)](prices);
        EXPECT_EQ(shop.GetProducts().size(), 2u);
    }
    EXPECT_EQ(shop.GetProducts().front().localizedPriceString, "0.89 €");
}

TEST_F(CatalogueTest, EachItemIsThereOnceForMoneyAndOnceForChips) {
    std::vector<KavrinProduct> products{
        Offer(1, "spins10", CHIPS, 5, "slot_machine"), Offer(2, "chips100", STEAM, 499),  Offer(3, "chips100", PAYPAL, 399),
        Offer(4, "chips100", PAYPAL, 99, "slot_machine"), Offer(5, "it_deck3", CHIPS, 50), Offer(6, "it_deck3", STEAM, 199),
        Offer(7, "resetAll", STEAM, 99),                  Offer(8, "chips200", STEAM, 599), Offer(9, "chips200", STEAM, 499)};
    products[8].category = SPECIAL; // has no section in which it could stand instead
    // Needs the whole list, categories included, since whether an offer is shown depends on the
    // others.
    layout->Init(products);
    std::vector<int> shown;
    for (const KavrinProduct& product : products)
        if (layout->IsVisibleInShopForCategory(product)) shown.push_back(product.id);
    // Only 2 is hidden: it sells chips100 for money, as 3 does. Offer 4 is the same item in
    // another place, 5 and 6 differ in chips and money, and 9 is a special, so it does not
    // displace 8.
    EXPECT_EQ(shown, (std::vector{1, 3, 4, 5, 6, 7, 8, 9}));
    // What comes first in a section does not decide about its looks.
    EXPECT_EQ(layout->GetGroup(DECK)->block, TemplateId::SHOP_CATEGORY_ITEM);
    EXPECT_EQ(layout->GetGroup(RESET)->block, TemplateId::NONE);
    // A section without any offer does not exist.
    EXPECT_EQ(layout->GetGroup(PREMIUM), nullptr);
    // Larger packages glitter more; other places do not count.
    EXPECT_EQ(layout->GetItemConfig(products[7]).effectStrength, 1);
}

} // namespace
} // namespace pino
