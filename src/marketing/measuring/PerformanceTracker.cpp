/*
 * Counts frames and the player's pauses, and sends the result to the backend. OnFrame gathers
 * frames into short spans and adds these to totals; after the first login Report turns the totals
 * into a sample at intervals and clears them. TrackPerformanceCommand takes such a sample and
 * sends it with the user and device.
 */
#include "marketing/measuring/PerformanceTracker.h"

#include "base/Machine.h"
#include "connection/backend/TrackingRequests.h"
#include "connection/user/Device.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppVersions.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "runtime/input/Input.h"
#include "wiring/BaseContext.h"

namespace pino {

double PerformanceTrackerView::Now() const { return GetWorld().GetClock().RealTime(); }

void PerformanceTrackerView::OnInstantiate() { lastFrame = lastUpdate = lastInput = Now(); }

void PerformanceTrackerView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, LoginEvent::LOGIN_SUCCESS, this, &PerformanceTrackerView::Start);
}

void PerformanceTrackerView::OnFrame() {
    const double now = Now();
    const Input& input = GetWorld().System<Input>();
    const bool isActive = input.FirstKeyDown() != Key::NONE || input.WentDown(PointerButton::LEFT) ||
                          input.WentDown(PointerButton::RIGHT) || input.WentDown(PointerButton::MIDDLE);
    if (isActive) {
        // In minutes: a pause of 90 seconds gives 1.5. A pause is counted when input ends it, not
        // while it lasts.
        longestIdle = std::max(longestIdle, (now - lastInput) / 60);
        lastInput = now;
    }
    // A still screen is not drawn: that is no slow frame.
    const bool hasSlept = now - std::exchange(lastFrame, now) > updateInterval;
    if (hasSlept) lastUpdate = now, frames = 0;
    // A span needs more than 20 frames and more than 0.25 seconds. At 60 frames a second it ends
    // with frame 21 after 0.35 seconds, and 21 / 0.35 gives 60; at 200 it runs on to frame 51,
    // after 0.255 seconds.
    if (hasSlept || ++frames <= requiredFrames || now - lastUpdate <= updateInterval) return;
    fps = frames / (now - lastUpdate);
    allFrames += frames, allSeconds += now - lastUpdate;
    lastUpdate = now, frames = 0;
}

void PerformanceTrackerView::Start() {
    // Later logins change nothing, or a second Report would run beside the first and clear its
    // totals.
    if (std::exchange(isStarted, true)) return;
    lastInput = Now();
    longestIdle = 0;
    allFrames = 0, allSeconds = 0; // loading is measured elsewhere
    StartRoutine(Report());
}

Routine PerformanceTrackerView::Report() {
    co_await Seconds(5);
    for (;;) {
        // Total frames by total time: 60 frames in one second and 60 in three give 120 / 4 = 30,
        // not the 40 between 60 and 20. Without a finished span since the last report, the last
        // measured rate stands in.
        const double mean = allSeconds > 0 ? allFrames / allSeconds : fps;
        allFrames = 0, allSeconds = 0;
        dispatcher->Dispatch(AppEvent::PERFORMANCE_SAMPLE,
                             PerformanceSample{double(UsedMemory()), mean, std::exchange(longestIdle, 0)});
        co_await Seconds(300);
    }
}

void CreatePerformanceTrackerCommand::Execute() { Context().Root()->AddComponent<PerformanceTrackerView>(); }

void TrackPerformanceCommand::Execute() {
    if (user->Uid().empty()) return backend->Log("TrackPerformanceCommand::Execute uidNullOrEmpty", BackendLogType::WARNING);
    const auto& sample = Data<PerformanceSample>();
    backend->Send(TrackPerformanceParameters{.uid = user->Uid(),
                                             .deviceToken = DeviceToken(*cookies),
                                             .gcMemorySize = std::llround(sample.memory),
                                             .privateMemorySize = double(ThisMachine().memory >> 20),
                                             .userIdleTime = sample.idleTime,
                                             .frameRate = sample.fps,
                                             .clientVersion = Version::OfThisProgram().ToString(),
                                             .sessionTime = world->GetClock().RealTime()},
                  {}, {}, BackendErrors::QUIET);
}

} // namespace pino
