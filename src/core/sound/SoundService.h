#pragma once
#include "core/assets/AssetIds.h"
#include "runtime/sound/SoundPlayer.h"

namespace pino {

// What the player wants to notice. The numbers are stored.
enum class SoundSetting { SOUND_ONLY, VIBRATION, BOTH, MUTE };
constexpr bool IsSoundActive(SoundSetting setting) {
    return setting == SoundSetting::SOUND_ONLY || setting == SoundSetting::BOTH;
}
constexpr bool IsVibrationActive(SoundSetting setting) {
    return setting == SoundSetting::VIBRATION || setting == SoundSetting::BOTH;
}

// Plays the sounds of the game, each at its own volume, as the player's setting allows.
// Inject<SoundService>, or world.System<SoundService>() in components.
class SoundService : public WorldSystem {
public:
    explicit SoundService(World& aWorld) : WorldSystem(aWorld), player(aWorld.System<SoundPlayer>()) {}
    void OnPhase(Phase) override {}

    void Configure(SoundSetting newSetting);

    void Play(Sounds id, double delay = 0);
    // Over and over, until it is stopped by the same id or name. One source plays one sound at a time.
    void PlayLoop(Sounds id, std::string_view source = {});
    void StopLoop(Sounds id, std::string_view source = {});
    void Vibrate();

private:
    SoundPlayer& player;
    SoundSetting setting = SoundSetting::SOUND_ONLY;
};

} // namespace pino
