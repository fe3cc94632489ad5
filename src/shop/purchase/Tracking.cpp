#include "shop/purchase/Tracking.h"

#include <fmt/format.h>

#include "shop/purchase/PurchaseRequest.h"

namespace pino {

using enum TrackingGenericParameter;

IAnalyticsService::Parameters PurchaseParameters(const PurchaseRequest& request) {
    const KavrinProduct& product = request.product;
    const auto write = [](bool value) { return value ? "true" : "false"; };
    IAnalyticsService::Parameters parameters{{CATEGORY, std::string(ToTrackingName(product.category))},
                                             {ITEM_NAME, product.itemId},
                                             {VIRTUAL_AMOUNT, std::to_string(product.amount)},
                                             {IS_SALE, write(product.IsSpecialOffer())},
                                             {IS_FOR_A_FRIEND, write(request.receiver != nullptr)}};
    if (product.IsHardCurrency()) {
        parameters[PRICE] = parameters[VALUE] = fmt::format("{:.2f}", product.price / 100.0);
        parameters[CURRENCY] = product.isoCurrencyCode;
    }
    return parameters;
}

IAnalyticsService::Parameters ChipsSpentParameters(const PurchaseRequest& request) {
    return {{CATEGORY, std::string(ToTrackingName(ProductCategory::PREMIUM))},
            {VIRTUAL_AMOUNT, std::to_string(-request.product.price)},
            {ITEM_NAME, request.product.itemId}};
}

} // namespace pino
