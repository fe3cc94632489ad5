#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class AnalyticsService;
class AppConfig;
class CookieService;
class GameModel;
class IAnalyticsService;
class KavrinUser;
class ScreenModel;
class TrackingModel;
class TrackingService;
class World;

// At the start. Nobody waits longer than some seconds for an outside service.
class InitAnalyticsCommand : public Command {
public:
    static constexpr double longestWait = 3;
    void Execute() override;

private:
    Routine Wait();

    Inject<AnalyticsService> analytics{this};
    Inject<TrackingService> tracking{this};
    Inject<TrackingModel> times{this};
    Inject<World> world{this};
};

// Messages reach this device while the game does not run: asked for after each login, told to the backend for each token.
class CloudMessaging : public Injectable, public Tracked {
public:
    void OnInjected() override;
    void Start();

private:
    void Register(const std::string& token);

    Inject<AnalyticsService> analytics{this};
    Inject<AppConfig> config{this};
    Inject<IBackend> backend{this};
};

class InitCloudMessagingCommand : public Command {
public:
    void Execute() override { messaging->Start(); }

private:
    Inject<CloudMessaging> messaging{this};
};

class SendAbTestValuesCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AnalyticsService> analytics{this};
    Inject<IBackend> backend{this};
};

class TrackConnectionQualityCommand : public Command {
public:
    void Execute() override;

private:
    Inject<GameModel> game{this};
    Inject<IBackend> backend{this};
    Inject<ScreenModel> screens{this};
};

// The first rounds that a new player has played.
class TrackingRoundsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<TrackingModel> model{this};
    Inject<TrackingService> tracking{this};
    Inject<KavrinUser> user{this};
};

// How long players wait, with who and where they are.
class TrackTimesCommand : public Command {
protected:
    Inject<CookieService> cookies{this};
    Inject<IBackend> backend{this};
    Inject<KavrinUser> user{this};
    Inject<TrackingModel> times{this};
};

class TrackLoadingTimeCommand : public TrackTimesCommand {
public:
    void Execute() override;
};

class TrackRequestTimeCommand : public TrackTimesCommand {
public:
    void Execute() override;
};

} // namespace pino
