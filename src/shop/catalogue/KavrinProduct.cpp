/*
 * Turns the service's JSON into offers and reads from an item's id what kind of thing it is, how
 * much of it there is and what it is called. Read converts field by field with the small readers
 * at the top, then fills a missing category or amount from the id. The functions for ids rest on
 * ToProductCategory: amount, term and translation all switch on its answer, so a change to its
 * prefixes reaches every one of them. Nothing is kept between calls but constants.
 */
#include "shop/catalogue/KavrinProduct.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Log.h"
#include "core/text/Icons.h"
#include "core/text/Numbers.h"
#include "game/cards/CardDeck.h"
#include "runtime/text/Localisation.h"
#include "wiring/TypeKey.h"

namespace pino {

namespace {

// Not every channel has a term: MOPAY_SMS, MOPAY_PAYPAL, KONGREGATE_CREDITS, HUAWEI and
// REWARDED_VIDEO are missing from the table, so ToTerm answers "" for them.
struct Channel {
    PaymentType type;
    const char* term;
};
constexpr Channel channels[] = {{PaymentType::DAOPAY_CALL, "lang/payment_types/daopay"},
                                {PaymentType::GOOGLE_WALLET, "lang/payment_types/google_wallet"},
                                {PaymentType::IOS_IAP, "lang/payment_types/ios_iap"},
                                {PaymentType::GOOGLE_PLAY_IAP, "lang/payment_types/google_play_iap"},
                                {PaymentType::FACEBOOK_SUBSCRIPTION, "lang/payment_types/facebook_subscription"},
                                {PaymentType::AMAZON_IAP, "lang/payment_types/amazon_iap"},
                                {PaymentType::FACEBOOK_CURRENCY, "lang/payment_types/facebook_currency"},
                                {PaymentType::SOFORTUEBERWEISUNG, "lang/payment_types/sofortueberweisung"},
                                {PaymentType::PAYPAL, "lang/payment_types/paypal"},
                                {PaymentType::BOKU, "lang/payment_types/boku"},
                                {PaymentType::STEAM, "lang/payment_types/steam"},
                                {PaymentType::CHIPS, "lang/payment_types/chips"},
                                {PaymentType::WINSTORE, "lang/payment_types/winstore"},
                                {PaymentType::ADYEN, "lang/payment_types/adyen"}};

const Culture& English() {
    static const Culture made; // which takes longer than using it
    return made;
}

// A number, its text, or a member's name.
template <class E>
std::optional<int> ReadMember(const Json& value, bool anyCase = false) {
    std::string text = ToText(value);
    // A number is not checked against the enum: 99 comes back as 99, and the caller has to judge
    // it.
    if (const auto number = ToWhole(text)) return number;
    if (anyCase) text = English().Upper(text);
    const TypeKey type = TypeKey::Of<E>();
    // The lookup wants the qualified name, so "CHIPS" is searched as the type's name, "::" and
    // "CHIPS".
    const auto found = EnumValue::Find(type, type.Name() + "::" + text);
    return found ? std::optional(found->Number()) : std::nullopt;
}

PaymentType ReadPaymentType(const Json& value) {
    const auto type = PaymentType(ReadMember<PaymentType>(value).value_or(-1));
    // Numbers that stand for no known channel, such as 18, become AUTO here, and ReadProducts
    // drops those offers.
    const bool isKnown = IsHardCurrency(type) || type == PaymentType::CHIPS || type == PaymentType::REWARDED_VIDEO;
    return isKnown ? type : PaymentType::AUTO;
}

KavrinProductType ReadProductType(const Json& value) {
    // The word must match in case; anything else, null included, is a consumable.
    return ToText(value) == "Subscription" || ToText(value) == "1" ? KavrinProductType::SUBSCRIPTION
                                                                   : KavrinProductType::CONSUMABLE;
}

// Everything but a clear no.
bool ReadBestseller(const Json& value) {
    std::string text = English().Upper(ToText(value));
    // So " false " is a no as well.
    std::erase(text, ' ');
    return !value.is_null() && text != "0" && text != "FALSE";
}

std::string ReadLocation(const Json& value) {
    const std::string text = ToText(value);
    const auto number = ToWhole(text);
    if (!number) return text;
    constexpr const char* places[] = {ShopLocation::SHOP, ShopLocation::SLOT_MACHINE, ShopLocation::DAILY_REWARD};
    // 1 gives "slot_machine"; a number outside 0 to 2 gives "", which is none of the places in
    // ShopLocation.
    return *number >= 0 && *number < 3 ? places[*number] : "";
}

Markup WritePriceOf(const KavrinProduct& product, int price, const std::optional<std::string>& given,
                    const Localisation& texts) {
    // The store's own text wins over the number, whatever the channel.
    if (given) return Markup::Literal(*given);
    const Culture& culture = texts.GetCulture();
    // The price is in cents here: 499 becomes "4,99€" where the culture writes a decimal comma.
    if (product.IsHardCurrency()) return Markup::Literal(WritePrice(culture, price) + "€");
    const Markup number = Markup::Literal(culture.Number(price) + " ");
    return product.paymentType == PaymentType::CHIPS ? number + Icon(TextIcon::CHIP) : number;
}

} // namespace

bool IsHardCurrency(PaymentType type) {
    const int number = int(type);
    // Chips (14) and rewarded videos (17) are no real money, and 18 to 20 are unassigned. A new
    // channel for real money must be added here too, or ReadPaymentType makes it AUTO and its
    // offers vanish from the catalogue.
    return number >= 0 && (number <= 13 || number == 15 || number == 16 || number == 21);
}

std::string_view ToTerm(PaymentType type) {
    const auto found = std::ranges::find(channels, type, &Channel::type);
    return found == std::end(channels) ? "" : found->term;
}

Markup KavrinProduct::PriceText(const Localisation& texts) const {
    return WritePriceOf(*this, price, localizedPriceString, texts);
}
// Ask IsSpecialOffer first: oldPrice is -1 by default and would be written like a price.
Markup KavrinProduct::OldPriceText(const Localisation& texts) const {
    return WritePriceOf(*this, oldPrice, localizedOldPriceString, texts);
}

std::string KavrinProduct::Describe() const {
    const auto name = [](auto member) { return EnumValue(member).Member(); };
    return fmt::format("id {} itemId {} price {} old price {} save {} paymentType {} nativeId {} product_type {} category {} "
                       "amount {} isSpecialOffer {} location {}",
                       id, itemId, price, oldPrice, save, name(paymentType), nativeId, name(productType), name(category), amount,
                       IsSpecialOffer(), location);
}

KavrinProduct KavrinProduct::Read(const Json& json) {
    KavrinProduct product;
    // A missing key leaves the default of the struct, such as "EUR" or "other". The test has to
    // come first, as operator[] on a constant Json must not be given an absent key.
    const auto read = [&](const char* name, auto& field, auto convert) {
        if (json.contains(name)) field = convert(json[name]);
    };
    read("id", product.id, ToInt);
    read("price", product.price, ToInt);
    read("old_price", product.oldPrice, ToInt);
    for (auto [name, field] : {std::pair("localizedPriceString", &product.localizedPriceString),
                               std::pair("localizedOldPriceString", &product.localizedOldPriceString)})
        if (const Json& text = Member(json, name); text.is_string()) *field = text;
    // Null or a number is passed over above, so the optional stays empty and the client writes the
    // price itself.
    read("save", product.save, ToInt);
    read("isoCurrencyCode", product.isoCurrencyCode, ToText);
    read("bestseller", product.bestseller, ReadBestseller);
    read("payment_type", product.paymentType, ReadPaymentType);
    read("product_type", product.productType, ReadProductType);
    read("itemId", product.itemId, ToText);
    read("native_id", product.nativeId, ToText);
    // Names count in any case here, so "chip" is read as CHIP.
    product.category = ProductCategory(ReadMember<ProductCategory>(Member(json, "category"), true).value_or(0));
    read("amount", product.amount, ToInt);
    read("location", product.location, ReadLocation);

    // Both fallbacks need itemId, so they come after all fields are read. With only "chips5000"
    // given, the offer becomes CHIP with amount 5000; an amount of 0 counts as not given.
    if (product.category == ProductCategory::NONE) product.category = ToProductCategory(product.itemId);
    if (product.amount == 0) product.amount = ToProductAmount(product.itemId);
    return product;
}

// --- Ids

ProductCategory ToProductCategory(std::string_view id) {
    using enum ProductCategory;
    // The order decides where several rules fit: "it_chips" is CHIP, not DECK. Case matters as
    // well: "resetChips" does not contain "chips" and so gets as far as RESET.
    if (id.starts_with("spins")) return SPINS;
    if (id.starts_with("h") || id.starts_with("sub_") || id.find("subscription") != id.npos) return PREMIUM;
    if (id.find("chips") != id.npos) return CHIP;
    if (id.starts_with("reset")) return RESET;
    if (id.starts_with("it_")) return DECK;
    return id.starts_with("adFree") ? MISC : NONE;
}

// "specialoffer_chips20000_x" loses its front, then all from the next "_", and "chips20000" gives
// 20000. "h720" gives 720 and "adFree168" gives 168.
int ToProductAmount(std::string_view id) {
    if (constexpr std::string_view bargain = "specialoffer_"; id.starts_with(bargain)) id.remove_prefix(bargain.size());
    if (const auto end = id.find('_'); end != id.npos && end > 0) id = id.substr(0, end);
    std::size_t start = 0;
    // The shortened id is judged, not the whole one: "it_deck3" is only "it" by now, has no
    // category and counts as 1. The starts are the lengths of "h", "chips" or "spins", and
    // "adFree".
    switch (ToProductCategory(id)) {
    case ProductCategory::PREMIUM: start = 1; break;
    case ProductCategory::CHIP:
    case ProductCategory::SPINS: start = 5; break;
    case ProductCategory::MISC: start = 6; break;
    default: return 1;
    }
    // Where no whole number follows the prefix, as in plain "chips", the amount is 1.
    return ToWhole(id.substr(std::min(start, id.size()))).value_or(1);
}

std::string ToInventoryId(std::string_view itemId) {
    std::string id(itemId);
    // Every "it_" goes, wherever it stands: "it_deck3" becomes "deck3". Each round shortens the
    // id, so the loop ends.
    for (std::size_t at; (at = id.find("it_")) != id.npos;) id.erase(at, 3);
    return id;
}

std::string ToProductTerm(std::string_view id) {
    constexpr std::string_view resets[] = {"reset",     "resetAll",    "resetChips", "resetFriends",
                                           "resetIsko", "resetLeague", "resetStars"};
    switch (ToProductCategory(id)) {
    case ProductCategory::PREMIUM: return "lang/lobby/shop/buy/premium";
    case ProductCategory::CHIP:
        // Only ids that contain "chips" get here. A bare "starterkit" has no category and
        // therefore no term.
        if (id.starts_with("starterkit")) return "lang/lobby/shop/buy/starterkit";
        return id.starts_with("specialoffer") ? "lang/lobby/shop/buy/special_offer" : "lang/lobby/shop/buy/chips";
    case ProductCategory::RESET:
        // A reset that is not in the list has no term, though its category is RESET.
        return std::ranges::count(resets, id) ? "lang/lobby/shop/buy/" + std::string(id) : "";
    // The bundle is no single deck, so it is caught before DeckFromItemId is asked.
    case ProductCategory::DECK: return id == "it_bundle_ass" ? "lang/decks/all_ass" : DeckTerm(DeckFromItemId(id));
    case ProductCategory::MISC:
        if (id == "adFree720") return "lang/lobby/shop/buy/adFree720";
        // Any other adFree id is named like the one for 168 hours.
        return id == "adFree4320" ? "lang/lobby/shop/buy/adFree4320" : "lang/lobby/shop/buy/adFree168";
    case ProductCategory::SPINS: return "lang/minislots/freespins";
    default: return "";
    }
}

// Whole days, rounded down but at least one: 720 hours are 30 days, 47 are 1 and 48 are 2.
int ToDays(int hours) { return hours < 25 ? 1 : hours / 24; }

// Works from the id alone, without the amount or category the service may have sent with the
// offer. "h720" becomes the text for 30 days followed by the premium term.
std::string ToProductTranslation(std::string_view id, const Localisation& texts) {
    const std::string term = ToProductTerm(id);
    const int amount = ToProductAmount(id);
    switch (ToProductCategory(id)) {
    case ProductCategory::PREMIUM:
        return texts.Translate("lang/time/days", {ToDays(amount)}) + " " + texts.Translate(term);
    case ProductCategory::CHIP: return texts.GetCulture().Number(amount) + " " + texts.Translate(term);
    case ProductCategory::SPINS: return texts.Translate(term, {amount});
    default: return texts.Translate(term);
    }
}

std::string ToPremiumTimeTranslation(const KavrinProduct& product, const Localisation& texts) {
    if (product.category != ProductCategory::PREMIUM) return "";
    if (product.IsSubscription())
        for (const char* period : {"week", "month", "year"})
            if (product.itemId == std::string("sub_") + period)
                return texts.Translate(std::string("lang/lobby/shop/premium_subscription_") + period);
    // Also reached by a subscription whose id names none of the three periods. The offer's own
    // amount counts here, which the service may have set apart from the id.
    return texts.Translate("lang/time/days", {ToDays(product.amount)});
}

} // namespace pino
