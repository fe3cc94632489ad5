#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/World.h"
#include "runtime/sound/SoundDevice.h"

namespace pino {

// Plays the sounds of a world: world.System<SoundPlayer>().Play("generic/Click", 0.4f). Sounds are named by
// their files below assets/sounds. Silent until it is given a device.
class SoundPlayer : public WorldSystem {
public:
    static constexpr std::string_view effects = "Effect"; // the source of all one-shots

    using WorldSystem::WorldSystem;
    void SetDevice(std::unique_ptr<SoundDevice> newDevice);

    // Once; overlapping sounds mix. `delay` in seconds of frame time.
    void Play(std::string_view sound, float volume = 1, double delay = 0);
    // Over and over on a source of that name; what it played before stops.
    void PlayLoop(std::string_view source, std::string_view sound, float volume = 1);
    void StopLoop(std::string_view source);

    // What is muted plays on silently.
    void SetMuted(bool muted); // everything, also sources to come
    void SetMuted(std::string_view source, bool muted);

    bool CanVibrate() const { return device && device->CanVibrate(); }
    void Vibrate();

    void OnPhase(Phase phase) override;
    double NextTime() const override;

private:
    struct Playing {
        SoundDevice::Voice voice;
        float volume;
    };
    struct Source {
        std::vector<Playing> playing;
        bool isMuted = false;
    };
    struct Later {
        double time;
        std::string sound;
        float volume;
    };

    Source& SourceOf(std::string_view name);
    void Start(Source& source, std::string_view sound, float volume, bool loops);
    void UpdateVolumes(const Source& source);
    void Rest(double now);

    std::unique_ptr<SoundDevice> device;
    std::map<std::string, Source, std::less<>> sources;
    std::vector<Later> later;
    bool isMuted = false;
    // Without a new sound. Headsets swallow the first one after a rest: whoever thinks about his trump for a minute hears
    // that his time runs out.
    static constexpr double timeToRest = 90;
    double restAt = WorldSystem::NextTime();
};

} // namespace pino
