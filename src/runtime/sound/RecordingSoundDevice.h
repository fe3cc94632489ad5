/*
 * Records sounds in a list instead of playing them; a voice is the place in it, counted from 1,
 * since 0 means none.
 */
#pragma once
#include <vector>

#include "runtime/sound/SoundDevice.h"

namespace pino {

// Silent; keeps what it was told, for tests.
class RecordingSoundDevice : public SoundDevice {
public:
    struct Played {
        std::string sound;
        float volume; // as it is now
        bool loops, isStopped = false;
    };

    Voice Start(const std::string& sound, float volume, bool loops) override {
        played.push_back({sound, volume, loops});
        return static_cast<Voice>(played.size());
    }
    // The voice must come from Start; 0 has no entry.
    void SetVolume(Voice voice, float volume) override { played[voice - 1].volume = volume; }
    void Stop(Voice voice) override { played[voice - 1].isStopped = true; }
    // One-shots don't end by themselves here, only Stop ends them.
    bool IsPlaying(Voice voice) const override { return !played[voice - 1].isStopped; }
    bool CanVibrate() const override { return true; }
    void Vibrate() override { ++vibrations; }

    std::vector<Played> played;
    int vibrations = 0;
};

} // namespace pino
