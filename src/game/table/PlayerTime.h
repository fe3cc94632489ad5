#pragma once
#include "base/Clock.h"
#include "base/Signal.h"
#include "wiring/Inject.h"

namespace pino {

class GameModel;

// How long the active player may still think.
class PlayerTime : public Injectable {
public:
    Signal<> onSet; // whatever changes it but the passing seconds

    // 0 for no limit. Whole seconds count.
    void SetTotal(int milliseconds) { totalSeconds = milliseconds / 1000; }
    // Of this turn, before the client took it up.
    void SetPassedTime(int milliseconds);
    // By the server's clock: the client may have heard late of the turn.
    void SetRemaining(int seconds);
    // Neither runs while the table is paused.
    void Restart();
    void Start();
    void Stop();
    // From 1 down to 0 and below; 0 without a limit.
    float GetRemaining() const;
    bool IsRunning() const { return totalSeconds > 0 && stopwatch->IsRunning(); }

    void OnInjected() override { stopwatch.emplace(*clock); }

private:
    Inject<GameModel> gameModel{this};
    Inject<Clock> clock{this};
    std::optional<Stopwatch> stopwatch;
    int totalSeconds = 0;
    int secondsBefore = 0;
};

} // namespace pino
