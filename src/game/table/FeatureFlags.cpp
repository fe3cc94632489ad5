/*
 * Reads the switches from the welcome's JSON: a 1, as number or string, turns trading off,
 * anything else leaves it on.
 */
#include "game/table/FeatureFlags.h"

#include <nlohmann/json.hpp>

namespace pino {

void PinoFeatureFlags::FromJson(const nlohmann::json& welcome) {
    const auto found = welcome.is_object() ? welcome.find("skip_trading_phase") : welcome.end();
    skipTrading = found != welcome.end() && (*found == 1 || *found == "1");
}

} // namespace pino
