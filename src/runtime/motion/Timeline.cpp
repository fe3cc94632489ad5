/*
 * Plays overlapping clips against the frame clock. Play notes the beginning, OnFrame derives the
 * time from it, and Show turns that into one Input per clip for the receiver.
 */
#include "runtime/motion/Timeline.h"

#include "runtime/World.h"

namespace pino {

void Timeline::SetClips(std::vector<Clip> newClips) {
    clips = std::move(newClips);
}

double Timeline::Duration() const {
    double end = 0;
    for (const Clip& clip : clips) end = std::max(end, clip.start + clip.duration);
    return end;
}

void Timeline::Play() {
    begin = GetWorld().GetClock().FrameTime();
    isPlaying = true;
    Show(0);
}

void Timeline::OnFrame() {
    if (!isPlaying) return;
    const double time = GetWorld().GetClock().FrameTime() - begin;
    // Set before Show, so that a receiver calling Play or Stop has the last word.
    isPlaying = time + 1e-9 < Duration();
    Show(isPlaying ? time : Duration());
}

void Timeline::Show(double time) {
    if (!receiver) return;
    std::vector<Input> inputs;
    for (std::size_t i = 0; i < clips.size(); ++i) {
        const auto& [start, duration] = clips[i];
        const double end = start + duration;
        // Only direct neighbours blend. For clips 0 to 1.5 and 1 to 3, both weigh 0.5 at 1.25.
        // Without an overlap neither condition below holds, so nothing is divided by zero.
        const double blendIn = i > 0 ? clips[i - 1].start + clips[i - 1].duration : start;
        const double blendOut = i + 1 < clips.size() ? clips[i + 1].start : end;
        double weight = 0;
        if (time >= start && time < end) {
            weight = 1;
            if (time < blendIn) weight *= (time - start) / (blendIn - start);
            if (time > blendOut) weight *= (end - time) / (end - blendOut);
        }
        inputs.push_back({weight, std::clamp(time - start, 0.0, duration), duration});
    }
    (*receiver)(inputs);
}

} // namespace pino
