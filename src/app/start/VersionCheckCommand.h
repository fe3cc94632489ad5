#pragma once
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class IHttpClient;
class MessagePopupView;
class World;
enum class IconType;
struct AppVersions;
struct ClientSetup;

// Asks the backend whether this client may play, and tells ServerEvent::VERSION_CHECKED when it may. Otherwise the
// start waits here: each answer to the popup tries again.
class VersionCheckCommand : public Command {
public:
    static constexpr double timeout = 12, pause = 5, glance = 0.4;

    void Execute() override;

private:
    Routine Check(double quiet); // for so many seconds it shows nothing
    void Retry();
    MessagePopupView& TellFailure(const std::string& reason);
    void TellMaintenance();
    void TellUpdate();
    MessagePopupView& Show(IconType icon, const std::string& headline, const std::string& message);
    std::string Address() const;

    Inject<AppConfig> config{this};
    Inject<AppVersions> versions{this};
    Inject<ClientSetup> setup{this};
    Inject<IHttpClient> web{this};
    Inject<World> world{this};
    RoutineHandle checking;
};

} // namespace pino
