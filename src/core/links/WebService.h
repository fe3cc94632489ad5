#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "runtime/World.h"

namespace pino {

// Opens pages and mails outside the game. Inject<WebService>, or world.System<WebService>() in components.
class WebService : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // http, https and mailto; everything else is refused and logged, for addresses come from outside, too.
    void OpenUrl(std::string url);
    void SendEmail(std::string_view address, std::string_view subject, std::string_view body);

    // Who has a screen sets it: OpenInSystem. Without it nothing opens.
    std::function<void(const std::string& url)> onOpen;

private:
    std::string lastAddress;
    double lastTime = 0;
};

// In the system's browser or mail program.
void OpenInSystem(const std::string& url);

} // namespace pino
