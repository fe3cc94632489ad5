#pragma once
#include "integrations/analytics/IAnalyticsService.h"

namespace pino {

struct PurchaseRequest;

// What statistics hear of a purchase.
IAnalyticsService::Parameters PurchaseParameters(const PurchaseRequest& request);
IAnalyticsService::Parameters ChipsSpentParameters(const PurchaseRequest& request);

} // namespace pino
