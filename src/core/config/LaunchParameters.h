#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/config/ClientPlatform.h"

namespace pino {

class AppConfig;

// What a web page hands to a client that runs inside it, as one JSON text: there the player is logged in already.
struct LaunchParameters {
    std::string sessionId = {}; // secret
    std::string gateway = {}, uid = {};
    std::string language = {}; // a code
    std::string email = {};
    int emailStatus = 0;
    bool isFirstGameLogin = false;
    std::string version = {};
    ClientPlatform client = ClientPlatform::UNKNOWN;
    std::string campaign = {};
    std::string rewardLinkId = {}; // a reward that waits to be redeemed

    // None when it is no such text.
    static std::optional<LaunchParameters> Read(std::string_view json);
    void ApplyTo(AppConfig& config) const;
};

} // namespace pino
