#pragma once
#include "runtime/World.h"
#include "runtime/input/Receivers.h"

namespace pino {

// Since when a popup is on the screen, or whatever else comes where something was pressed. Who presses twice on what opens it,
// or closes the one before it, meets it with the second press, which is not meant for it. Nor is the end of a line that he was
// writing when it came. Time that the device took for a long frame doesn't count: nobody has seen it meanwhile.
class TimeShown : public Component, public IPressGuard {
public:
    double patience = 0.3; // for so many seconds no press counts
    void OnShown() override {
        since = GetWorld().GetClock().FrameTime();
        if (first == 0) first = since;
    }
    void OnHidden() override {
        if (IsJust(first)) first = 0; // covered before anybody could read it
    }
    void Restart() { since = first = GetWorld().GetClock().FrameTime(); } // it shows something else from now on
    bool TakesPresses(double firstHalf) const override { return !IsNew(Object()) && first < firstHalf; }

    // For answers that cannot be taken back, and may come under a finger that was meant for something else: a button, or all
    // of a popup.
    static void GiveTimeToRead(SceneObject& question) { Of(question).patience = timeToRead; }
    static TimeShown& Of(SceneObject& object) {
        auto* time = object.Get<TimeShown>();
        return time ? *time : object.AddComponent<TimeShown>();
    }
    static bool CanBeRead(const SceneObject& popup) {
        const auto* time = popup.Get<TimeShown>();
        return !time || popup.GetWorld().GetClock().FrameTime() - time->since >= timeToRead;
    }

    static bool IsNew(const SceneObject& popup) {
        const auto* time = popup.Get<TimeShown>();
        return time && time->IsJust(time->since);
    }
    // It has neither just come nor waited behind others ever since. One that comes back into sight was seen before.
    static bool WasSeen(const SceneObject& popup) {
        const auto* time = popup.Get<TimeShown>();
        return time && time->first > 0 && !time->IsJust(time->first);
    }

private:
    static constexpr double timeToRead = 0.7;
    bool IsJust(double time) const { return GetWorld().GetClock().FrameTime() - time < patience; }
    double since = 0, first = 0;
};

} // namespace pino
