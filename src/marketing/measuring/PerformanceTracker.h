#pragma once
#include "connection/backend/IBackend.h"
#include "wiring/BaseView.h"
#include "wiring/Command.h"

namespace pino {

class CookieService;
class KavrinUser;
class World;

struct PerformanceSample {
    double memory = 0;   // bytes that the program uses
    double fps = 0;
    double idleTime = 0; // minutes: the longest that the player has done nothing
};

// Measures how smoothly the game runs. From the first login on it tells AppEvent::PERFORMANCE_SAMPLE every five minutes.
class PerformanceTrackerView : public BaseView {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void OnFrame() override;

private:
    static constexpr int requiredFrames = 20;
    static constexpr double updateInterval = 0.25;

    void Start();
    Routine Report();
    double Now() const;

    int frames = 0;
    double lastFrame = 0, lastUpdate = 0, lastInput = 0;
    double fps = 0;                       // as measured last
    double allFrames = 0, allSeconds = 0; // since the last report: slow seconds count as much as fast ones
    double longestIdle = 0;
    bool isStarted = false;
};

class CreatePerformanceTrackerCommand : public Command {
public:
    void Execute() override;
};

class TrackPerformanceCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IBackend> backend{this};
    Inject<CookieService> cookies{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
