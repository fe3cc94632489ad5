#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/Json.h"
#include "events/ProductCategory.h"
#include "runtime/text/Markup.h"

namespace pino {

class Localisation;

// How something is paid. The service sends these numbers, or the names.
enum class PaymentType {
    AUTO = -1, // unknown
    MOPAY_SMS = 0,
    DAOPAY_CALL = 1,
    MOPAY_PAYPAL = 2,
    KONGREGATE_CREDITS = 3,
    GOOGLE_WALLET = 4,
    IOS_IAP = 5,
    GOOGLE_PLAY_IAP = 6,
    FACEBOOK_SUBSCRIPTION = 7,
    AMAZON_IAP = 8,
    FACEBOOK_CURRENCY = 9,
    SOFORTUEBERWEISUNG = 10,
    PAYPAL = 11,
    BOKU = 12,
    STEAM = 13,
    CHIPS = 14,
    WINSTORE = 15,
    HUAWEI = 16,
    REWARDED_VIDEO = 17,
    ADYEN = 21
};
bool IsHardCurrency(PaymentType type); // real money
// The name of the channel; "" where there is none.
std::string_view ToTerm(PaymentType type);

enum class KavrinProductType { CONSUMABLE, SUBSCRIPTION };

// Where in the client something is sold.
namespace ShopLocation {
inline constexpr const char *SHOP = "shop", *SLOT_MACHINE = "slot_machine", *DAILY_REWARD = "daily_reward";
}

// One offer of the catalogue: an item, through one channel, at one place. The same item is mostly offered several times.
struct KavrinProduct {
    int id = 0; // of the offer
    int price = 0, oldPrice = -1; // cents or chips; an old one above 0: the offer is special
    // As the store writes them. Otherwise the client does.
    std::optional<std::string> localizedPriceString = {}, localizedOldPriceString = {};
    std::string isoCurrencyCode = "EUR";
    int save = 0; // for the log
    bool bestseller = false;
    PaymentType paymentType = PaymentType::MOPAY_SMS;
    KavrinProductType productType = KavrinProductType::CONSUMABLE;
    std::string itemId = {};   // "chips5000", "h720", "sub_month", "it_deck3", "adFree168", "spins10"
    std::string nativeId = {}; // of the item in the platform's store
    ProductCategory category = ProductCategory::NONE;
    int amount = 0; // chips, spins, hours; 1 for single things
    std::string location = "other";

    bool operator==(const KavrinProduct&) const = default;
    bool IsSpecialOffer() const { return oldPrice > 0; }
    bool IsHardCurrency() const { return pino::IsHardCurrency(paymentType); }
    bool IsSubscription() const { return productType == KavrinProductType::SUBSCRIPTION; }

    // "4,99€", or chips with their sign.
    Markup PriceText(const Localisation& texts) const;
    Markup OldPriceText(const Localisation& texts) const;

    std::string Describe() const; // for the log
    // As the service writes it; what it leaves out follows from the item's id.
    static KavrinProduct Read(const Json& json);
};

// --- What the ids of items mean. What follows the first "_" does not count for the amount, but in special offers.

ProductCategory ToProductCategory(std::string_view itemId);
int ToProductAmount(std::string_view itemId);
std::string ToInventoryId(std::string_view itemId);
std::string ToProductTerm(std::string_view itemId);
// "5000 chips", "30 days Premium"
std::string ToProductTranslation(std::string_view itemId, const Localisation& texts);
// How long premium time lasts; "" for other products.
std::string ToPremiumTimeTranslation(const KavrinProduct& product, const Localisation& texts);
int ToDays(int hours);

} // namespace pino
