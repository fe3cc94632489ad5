#pragma once
#include <chrono>

namespace pino {

// All time the client knows. Whoever runs the frames moves it; it stands still in between.
class Clock {
public:
    using WallTime = std::chrono::system_clock::time_point;

    // Game time in seconds and its last step: stands still while the game is paused.
    double FrameTime() const { return frameTime; }
    double FrameDelta() const { return frameDelta; }
    // Steady time in seconds: goes on whatever happens.
    double RealTime() const { return realTime; }
    WallTime Now() const { return now; }

    void Step(double seconds) {
        Step(seconds, seconds,
             now + std::chrono::duration_cast<WallTime::duration>(std::chrono::duration<double>(seconds)));
    }
    void Step(double frameSeconds, double realSeconds, WallTime wallTime) {
        frameDelta = frameSeconds;
        frameTime += frameSeconds;
        realTime += realSeconds;
        now = wallTime;
    }
    void SetNow(WallTime wallTime) { now = wallTime; }

private:
    double frameTime = 0, frameDelta = 0, realTime = 0;
    WallTime now{};
};

// Real time since it was started; keeps its value while stopped.
class Stopwatch {
public:
    explicit Stopwatch(const Clock& aClock) : clock(&aClock) {}
    void Start() {
        if (!isRunning) since = clock->RealTime();
        isRunning = true;
    }
    void Stop() {
        before = Elapsed();
        isRunning = false;
    }
    void Reset() { isRunning = false, before = 0; }
    void Restart() { Reset(), Start(); }
    bool IsRunning() const { return isRunning; }
    double Elapsed() const { return before + (isRunning ? clock->RealTime() - since : 0); }

private:
    const Clock* clock;
    double since = 0, before = 0;
    bool isRunning = false;
};

} // namespace pino
