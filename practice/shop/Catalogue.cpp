#include "practice/shop/Catalogue.h"

#include <nlohmann/json.hpp>

namespace pino::practice {

namespace {

using enum PaymentType;
constexpr PaymentType STORE = GOOGLE_PLAY_IAP;

struct Offer {
    const char* item;
    PaymentType payment;
    int price;
    const char* location = ShopLocation::SHOP;
    int amount = 0;   // 0: as the item's name tells
    int oldPrice = -1; // above 0: only while a sale lasts
    bool isBestseller = false;
};

// An offer's number is its place here: new ones go to the end of the list, and old ones stay.
constexpr Offer offers[] = {
    {"spins10", CHIPS, 900, ShopLocation::SLOT_MACHINE},
    {"spins50", STORE, 199, ShopLocation::SLOT_MACHINE},
    {"rewardedSpins3", REWARDED_VIDEO, 0, ShopLocation::SLOT_MACHINE, 3},
    {"specialoffer_chips20000", STORE, 499, ShopLocation::SHOP, 20000, 999},
    {"chips1000", STORE, 99},
    {"chips5000", STORE, 499},
    {"chips5000", ADYEN, 399},
    {"chips12000", STORE, 799, ShopLocation::SHOP, 0, -1, true},
    {"chips30000", STORE, 1499},
    {"chips80000", STORE, 2999},
    {"chips200", REWARDED_VIDEO, 0},
    {"chips5000", STORE, 499, ShopLocation::SLOT_MACHINE},
    {"h24", CHIPS, 400},
    {"h168", CHIPS, 2000},
    {"h720", CHIPS, 6500},
    {"sub_week", STORE, 149},
    {"sub_month", STORE, 499, ShopLocation::SHOP, 0, -1, true},
    {"sub_year", STORE, 3999},
    {"it_deck3", CHIPS, 25000},
    {"it_deck3", STORE, 199},
    {"it_deck4", CHIPS, 25000},
    {"it_deck5", CHIPS, 12000},
    {"it_deck6", CHIPS, 12000},
    {"it_deck7", CHIPS, 12000},
    {"it_bundle_ass", STORE, 599},
    {"adFree168", CHIPS, 1000},
    {"adFree720", STORE, 299},
    {"chips20", REWARDED_VIDEO, 0, ShopLocation::DAILY_REWARD}, // in truth as much as the day has brought
    {"chips100", STORE, 19, "other"}, // only links lead to it
};

constexpr auto day = std::chrono::hours(24);

bool IsSubscription(std::string_view item) { return item.starts_with("sub_"); }

} // namespace

std::optional<Sale> SaleAt(Clock::WallTime time) {
    const auto week = std::chrono::weeks(1);
    const auto friday = Clock::WallTime(day); // the first of all
    const auto since = (time - friday) % week;
    if (since >= 3 * day) return std::nullopt;
    const auto begin = std::chrono::time_point_cast<Clock::WallTime::duration>(time - since);
    return Sale{begin, begin + 3 * day};
}

std::vector<KavrinProduct> OffersAt(Clock::WallTime time) {
    const bool isSale = SaleAt(time).has_value();
    std::vector<KavrinProduct> products;
    int id = 100;
    for (const Offer& offer : offers) {
        ++id;
        if (offer.oldPrice > 0 && !isSale) continue;
        KavrinProduct& product = products.emplace_back();
        product.id = id;
        product.itemId = offer.item;
        product.nativeId = offer.item;
        product.paymentType = offer.payment;
        product.price = offer.price;
        product.oldPrice = offer.oldPrice;
        product.location = offer.location;
        product.bestseller = offer.isBestseller;
        if (IsSubscription(offer.item)) product.productType = KavrinProductType::SUBSCRIPTION;
        product.category = ToProductCategory(offer.item);
        product.amount = offer.amount ? offer.amount : ToProductAmount(offer.item);
    }
    return products;
}

nlohmann::json Write(const KavrinProduct& product) {
    nlohmann::json json{{"id", product.id},
                        {"itemId", product.itemId},
                        {"native_id", product.nativeId},
                        {"price", product.price},
                        {"payment_type", int(product.paymentType)},
                        {"product_type", int(product.productType)},
                        {"location", product.location},
                        {"amount", product.amount},
                        {"bestseller", int(product.bestseller)}};
    if (product.IsSpecialOffer()) json["old_price"] = product.oldPrice;
    return json;
}

std::vector<Booking> GoodsOf(const KavrinProduct& product, const std::string& owner) {
    constexpr std::int64_t hour = 3600;
    const std::string& item = product.itemId;
    if (item == "sub_week") return {{owner, goods::PREMIUM, 7 * 24 * hour}};
    if (item == "sub_month") return {{owner, goods::PREMIUM, 30 * 24 * hour}};
    if (item == "sub_year") return {{owner, goods::PREMIUM, 365 * 24 * hour}};
    if (item == "it_bundle_ass") {
        std::vector<Booking> decks{{owner, "bundle_ass", 1}};
        for (int deck = 3; deck <= 7; ++deck) decks.push_back({owner, "deck" + std::to_string(deck), 1});
        return decks;
    }
    if (item.starts_with("rewardedSpins")) return {{owner, goods::SPINS, product.amount}};
    switch (product.category) {
    case ProductCategory::PREMIUM: return {{owner, goods::PREMIUM, product.amount * hour}};
    case ProductCategory::CHIP: return {{owner, goods::CHIPS, product.amount}};
    case ProductCategory::SPINS: return {{owner, goods::SPINS, product.amount}};
    case ProductCategory::MISC: return {{owner, goods::AD_FREE, product.amount * hour}};
    default: return {{owner, ToInventoryId(item), 1}};
    }
}

} // namespace pino::practice
