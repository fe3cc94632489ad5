/*
 * Turns a purchase request into the parameters that analytics events carry: one function describes
 * the product and how it was bought, the other books its price as an outflow.
 */
#include "shop/purchase/Tracking.h"

#include "shop/purchase/PurchaseRequest.h"
#include "wiring/TypeKey.h"

namespace pino {

IAnalyticsService::Parameters PurchaseParameters(const PurchaseRequest& request) {
    using enum TrackingGenericParameter;
    const KavrinProduct& product = request.product;
    const auto write = [](bool value) { return value ? "true" : "false"; };
    const std::string price = std::to_string(product.price);
    // The price is told either as money or as a virtual amount, and the other side gets "0", so
    // that sums of PRICE or VALUE do not mix the two.
    const bool isMoney = product.IsHardCurrency();
    return {{ITEM_CATEGORY, EnumValue(product.category).Member()},
            {ITEM_NAME, product.itemId},
            {PRICE, isMoney ? price : "0"},
            {VALUE, isMoney ? price : "0"},
            {CURRENCY, product.isoCurrencyCode},
            {VIRTUAL_AMOUNT, isMoney ? "0" : price},
            {IS_SALE, write(product.IsSpecialOffer())},
            {IS_FOR_A_FRIEND, write(request.receiver != nullptr)}};
}

IAnalyticsService::Parameters ChipsSpentParameters(const PurchaseRequest& request) {
    // Negated because a cash flow counts from the player's side: a price of 500 is booked as -500.
    return Cashflow("PREMIUM", -request.product.price, request.product.itemId);
}

} // namespace pino
