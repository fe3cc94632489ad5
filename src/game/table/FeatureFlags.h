#pragma once
#include <nlohmann/json_fwd.hpp>

namespace pino {

// Switches that the service sends with the welcome.
struct PinoFeatureFlags {
    bool skipTrading = false; // after giving up

    void FromJson(const nlohmann::json& welcome);
};

} // namespace pino
