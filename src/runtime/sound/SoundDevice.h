#pragma once
#include <memory>
#include <string>

namespace pino {

// Where sounds come out. Game code talks to the SoundPlayer.
class SoundDevice {
public:
    using Voice = int; // one sound while it plays; 0: none
    virtual ~SoundDevice() = default;

    // A file below assets/sounds, without its extension.
    virtual Voice Start(const std::string& sound, float volume, bool loops) = 0;
    // Voices that have ended are ignored.
    virtual void SetVolume(Voice voice, float volume) = 0;
    virtual void Stop(Voice voice) = 0;
    virtual bool IsPlaying(Voice voice) const = 0;
    // Nothing has begun for a while: what has ended needs no more power. The next sound wakes it.
    virtual void Rest() {}

    virtual bool CanVibrate() const { return false; }
    virtual void Vibrate() {}
};

// The machine's speakers, and its vibration where it has one. Without an audio device it is silent. A sound
// that is missing or damaged is reported once and silent.
std::unique_ptr<SoundDevice> OpenSoundDevice();

} // namespace pino
