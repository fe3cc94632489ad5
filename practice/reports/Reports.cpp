#include "practice/reports/Reports.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"

namespace pino::practice {

namespace {
constexpr std::size_t maxEntries = 1000, maxTrace = 64 << 10;
} // namespace

Reports::Reports(House& house) {
    house.desk.OnAction("log", this, &Reports::Write, {.needsLogin = false, .maxSize = 2 * maxTrace});
    for (const char* action :
         {"account/account_add_advertiser_data", "account/store_ab_test_data", "push_notifications/register_token",
          "survey/hardware_setting", "survey/client_request_time", "survey/client_loading_time",
          "survey/hardware_performance"})
        house.desk.OnAction(action, this, &Reports::TakeNote);
}

void Reports::Write(const GatewayRequest& request, nlohmann::json&) {
    log.push_back({request.Number("category").value_or(-1), request.Text("trace", maxTrace)});
    if (log.size() > maxEntries) log.pop_front();
}

} // namespace pino::practice
