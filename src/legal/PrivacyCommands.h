#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/IProgress.h"
#include "integrations/attribution/IAttributionService.h"

namespace pino {

class AppConfig;
class CookieService;
class IAdService;
class IAnalyticsService;
class World;

// Switches on or off that the service learns what players do. Off needs a yes.
class ConfigureTrackingPopupCommand : public Command {
public:
    void Execute() override;

private:
    void SwitchOff() { Switch(false); }
    void Switch(bool isOn);
    Inject<IAnalyticsService> analytics{this};
    Inject<World> world{this};
};

// Requests about all that is kept of the player also name his device, as advertisers know it.
class DataRequestCommand : public BackendRequestCommand {
protected:
    static constexpr double patience = 5; // the player's right does not depend on them
    void RequestIds();
    virtual void OnIds(const AdvertisingIds& ids) = 0;
    Inject<AppConfig> config{this};
    Inject<IAttributionService> attribution{this};
    Inject<World> world{this};

private:
    Routine WaitForIds();
    void GoOn(const AdvertisingIds& ids);
    std::string session; // of the player who asks
    std::shared_ptr<AnswerProgress> waiting = std::make_shared<AnswerProgress>(); // for the ids
};

class DataSendMailCommand : public DataRequestCommand {
public:
    void Execute() override { RequestIds(); }

private:
    void OnIds(const AdvertisingIds& ids) override;
    void OnComplete(const Json& answer) override;
};

// Asks first. This device forgets the player once the service has agreed: before that its password may be the only way
// back into the account.
class DeleteDataPopupCommand : public DataRequestCommand {
public:
    void Execute() override;

private:
    void OnIds(const AdvertisingIds& ids) override;
    void OnComplete(const Json& answer) override;
    void LogOut();
    Inject<CookieService> cookies{this};
    Inject<IAnalyticsService> analytics{this};
};

class OpenConsentSettingsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAdService> ads{this};
};

} // namespace pino
