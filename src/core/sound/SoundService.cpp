/*
 * Looks up a sound's path and volume by its id and hands them to the player; ids without a path do
 * nothing.
 */
#include "core/sound/SoundService.h"

namespace pino {

void SoundService::Configure(SoundSetting newSetting) {
    setting = newSetting;
    // VIBRATION mutes too, so Play and PlayLoop need not ask the setting.
    player.SetMuted(!IsSoundActive(setting));
}

void SoundService::Play(Sounds id, double delay) {
    const AssetInfo info = InfoOf(id);
    if (!info.path.empty()) player.Play(info.path, info.volume, delay);
}

void SoundService::PlayLoop(Sounds id, std::string_view source) {
    const AssetInfo info = InfoOf(id);
    if (!info.path.empty()) player.PlayLoop(source.empty() ? info.name : source, info.path, info.volume);
}

void SoundService::StopLoop(Sounds id, std::string_view source) {
    // Without a source the asset's name is the key, as in PlayLoop.
    if (id != Sounds::NONE) player.StopLoop(source.empty() ? InfoOf(id).name : source);
}

void SoundService::Vibrate() {
    if (IsVibrationActive(setting)) player.Vibrate();
}

} // namespace pino
