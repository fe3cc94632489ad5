#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class CookieService;
class Settings;

// Tells the service what the player has changed since the last time.
class SettingsUpdateCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnError(int errorCode) override;
    void GoOn(bool hasChanged); // while the service thought about it
    Routine TryLater();
    void Repeat();
    Inject<CookieService> cookies{this};
    Inject<Settings> settings{this};
    std::string sent, owner; // whose it is
};

} // namespace pino
