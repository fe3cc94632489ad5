#pragma once
#include "integrations/analytics/IAnalyticsService.h"

namespace pino {

struct TableData;

// What statistics hear of a table that is created or begins.
IAnalyticsService::Parameters TableParameters(const TableData& table, int payout);

} // namespace pino
