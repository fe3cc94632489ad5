#pragma once
#include "base/Clock.h"
#include "base/Signal.h"
#include "runtime/Component.h"

namespace pino {

// Fills the Image on its object over some seconds. Begins anew when it was hidden meanwhile.
class TimerView : public Component {
public:
    float totalTime = 30;
    Signal<> onTimeOver;

    void StartTimer();
    void StopTimer(); // the picture stays as it is
    void OnShown() override;

private:
    Routine Tick();
    RoutineHandle ticking;
    bool isStarted = false;
};

// Shows the time left in the text "Text" below its object, and another text when it is over. Goes on while it is hidden.
class CountDownTimerView : public Component {
public:
    void StartCountDown(double seconds, std::string timeOverText);
    double GetRemainingTime() const;

    void OnShown() override;

private:
    Routine CountDown();

    double total = 0;
    std::optional<Stopwatch> stopwatch; // runs from the first start on
    std::string textWhenOver;
    RoutineHandle counting;
};

} // namespace pino
