/*
 * Two timers whose routines wake once a second. TimerView measures from the start of its routine,
 * so a new showing begins again; CountDownTimerView reads a stopwatch, so only the writing
 * restarts.
 */
#include "ui/Timers.h"

#include "core/text/Times.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "ui/Labels.h"

namespace pino {

void TimerView::StartTimer() {
    // Ends an earlier Tick, so that two never run together. It also clears isStarted, which is why
    // that is set afterwards.
    StopTimer();
    isStarted = true;
    Object().Require<Image>().SetFillAmount(0);
    ticking = StartRoutine(Tick());
}

void TimerView::StopTimer() {
    isStarted = false;
    StopRoutine(ticking);
}

void TimerView::OnShown() {
    if (isStarted) StartTimer();
}

Routine TimerView::Tick() {
    const double start = GetWorld().GetClock().FrameTime();
    for (double elapsed = 0; elapsed < totalTime;) {
        co_await Seconds(1);
        // Capped, so the last step fills exactly to 1: with 2.5 seconds in total, the third
        // wake-up gives 2.5 / 2.5.
        elapsed = std::min<double>(totalTime, GetWorld().GetClock().FrameTime() - start);
        Object().Require<Image>().SetFillAmount(float(elapsed / totalTime));
    }
    // Cleared before the signal, so a timer that a listener starts again stays marked as started.
    isStarted = false;
    onTimeOver.Dispatch();
}

void CountDownTimerView::StartCountDown(double seconds, std::string timeOverText) {
    total = seconds;
    textWhenOver = std::move(timeOverText);
    if (!stopwatch) stopwatch.emplace(GetWorld().GetClock());
    stopwatch->Start();
    OnShown();
}

double CountDownTimerView::GetRemainingTime() const {
    return stopwatch ? std::max(total - stopwatch->Elapsed(), 0.0) : 0;
}

void CountDownTimerView::OnShown() {
    StopRoutine(counting);
    // While out of sight nothing is written; the next showing picks up the time left, or the final
    // text.
    if (stopwatch && Object().IsRunning()) counting = StartRoutine(CountDown());
}

Routine CountDownTimerView::CountDown() {
    for (double left; (left = GetRemainingTime()) > 0; co_await Seconds(1))
        SetLabelText(Object(), WriteSpan(left, SpanFormat::ALL));
    SetLabelText(Object(), textWhenOver);
}

} // namespace pino
