#include "devtools/console/DebugConfigCommand.h"

#include "base/AssetFiles.h"
#include "base/Json.h"
#include "core/config/AppConfig.h"

namespace pino {

// Where "mirror" and "dev" are knows whoever runs the service, and writes it into this file: {"mirror": "HOST", "dev": "HOST"}.
void DebugConfigCommand::Execute() {
    const Json hosts = ParseJson(ReadFile(AssetPath("data/Application_Configs/game_servers.json")).value_or("{}"));
    constexpr int port = 9933;
    config->serverPresets = {{ServerType::LOCAL, {"127.0.0.1", port}},
                             {ServerType::MIRROR, {ReadText(hosts, "mirror"), port}},
                             {ServerType::DEV, {ReadText(hosts, "dev"), port}},
                             {ServerType::FAIL, {"fail.invalid", port}}}; // nowhere: to see what players see then
}

} // namespace pino
