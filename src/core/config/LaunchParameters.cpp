/*
 * Reads the JSON text that the surrounding page hands over, and copies the parts that concern the
 * whole client into AppConfig. Read builds the values without touching the configuration; ApplyTo
 * is the separate step that changes it.
 */
#include "core/config/LaunchParameters.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Json.h"
#include "base/Log.h"
#include "core/config/AppConfig.h"

namespace pino {

std::optional<LaunchParameters> LaunchParameters::Read(std::string_view text) {
    const Json json = ParseJson(text);
    if (!json.is_object()) return std::nullopt;
    LaunchParameters read{.sessionId = ReadText(json, "sessionId"),
                          .gateway = ReadText(json, "gateway"),
                          .uid = ReadText(json, "uid"),
                          .language = ReadText(json, "lang"),
                          .emailStatus = ReadInt(json, "emailStatus"),
                          .isFirstGameLogin = ReadText(json, "firstGameLogin") == "1",
                          .version = ReadText(json, "v"),
                          .client = FindClientPlatform(ReadText(json, "client")),
                          .campaign = ReadText(json, "origin"),
                          .rewardLinkId = ReadText(json, "rewardLinkId")};
    // The address comes in Base64. If decoding throws, the assignment is not reached and email
    // keeps its empty default, while the other fields are already set.
    Guarded("the mail address that the page hands over", [&] { read.email = DecodeBase64Text(ReadText(json, "email")); });
    return read;
}

void LaunchParameters::ApplyTo(AppConfig& config) const {
    // An absent or unrecognised code, and also "hw", reads as UNKNOWN and leaves the configured
    // client alone.
    if (client != ClientPlatform::UNKNOWN) config.client = client;
    config.campaign = campaign;
    // Replaces the whole query, so entries from before do not survive a new reward.
    if (!rewardLinkId.empty()) config.deepLinkQuery = {{"rewardLinkId", rewardLinkId}};
}

} // namespace pino
