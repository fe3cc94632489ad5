/*
 * Keeps the voices of each named source together with the volumes asked for, and passes starting,
 * stopping and muting on to the device. Play puts delayed sounds in a list that OnPhase works off
 * by frame time. NextTime names the earliest moment with something to do, be it a delayed sound or
 * the device's rest.
 */
#include "runtime/sound/SoundPlayer.h"

namespace pino {

void SoundPlayer::SetDevice(std::unique_ptr<SoundDevice> newDevice) {
    // Voices mean nothing to another device; the muting of each source stays.
    for (auto& [name, source] : sources) source.playing.clear();
    device = std::move(newDevice);
    restAt = WorldSystem::NextTime();
}

SoundPlayer::Source& SoundPlayer::SourceOf(std::string_view name) {
    const auto found = sources.find(name);
    return found == sources.end() ? sources[std::string(name)] : found->second;
}

void SoundPlayer::Start(Source& source, std::string_view sound, float volume, bool loops) {
    if (!device) return;
    // One-shots end unasked, and the list would grow without this.
    std::erase_if(source.playing, [&](const Playing& playing) { return !device->IsPlaying(playing.voice); });
    const auto voice = device->Start(std::string(sound), isMuted || source.isMuted ? 0 : volume, loops);
    // Keeps the volume asked for, not the 0 of a muted start, so unmuting finds it again.
    if (voice) source.playing.push_back({voice, volume});
    restAt = world.GetClock().FrameTime() + timeToRest;
}

void SoundPlayer::Play(std::string_view sound, float volume, double delay) {
    if (delay > 0)
        later.push_back({world.GetClock().FrameTime() + delay, std::string(sound), volume});
    else
        Start(SourceOf(effects), sound, volume, false);
}

void SoundPlayer::PlayLoop(std::string_view source, std::string_view sound, float volume) {
    StopLoop(source);
    Start(SourceOf(source), sound, volume, true);
}

void SoundPlayer::StopLoop(std::string_view name) {
    const auto source = sources.find(name);
    if (source == sources.end()) return;
    // Voices stand here only when the present device gave them, so there is one.
    for (const Playing& playing : std::exchange(source->second.playing, {})) device->Stop(playing.voice);
}

void SoundPlayer::UpdateVolumes(const Source& source) {
    for (const Playing& playing : source.playing)
        device->SetVolume(playing.voice, isMuted || source.isMuted ? 0 : playing.volume);
}

void SoundPlayer::SetMuted(bool muted) {
    isMuted = muted;
    for (const auto& [name, source] : sources) UpdateVolumes(source);
}

void SoundPlayer::SetMuted(std::string_view name, bool muted) {
    // Makes the source if need be, so it can be muted before its first sound.
    Source& source = SourceOf(name);
    source.isMuted = muted;
    UpdateVolumes(source);
}

void SoundPlayer::Vibrate() {
    if (device) device->Vibrate();
}

void SoundPlayer::Rest(double now) {
    const bool isPlaying = std::ranges::any_of(sources, [&](const auto& entry) {
        return std::ranges::any_of(entry.second.playing, [&](const Playing& each) { return device->IsPlaying(each.voice); });
    });
    device->Rest();
    // While something plays on, looks again 90 seconds later; otherwise waits for Start to set the
    // time anew.
    restAt = isPlaying ? now + timeToRest : WorldSystem::NextTime();
}

double SoundPlayer::NextTime() const {
    double next = restAt;
    for (const Later& due : later) next = std::min(next, due.time);
    return next;
}

void SoundPlayer::OnPhase(Phase phase) {
    if (phase != Phase::TWEENS) return;
    const double now = world.GetClock().FrameTime() + 1e-9; // for the rounding of summed frame times
    if (restAt <= now) Rest(now);
    if (later.empty()) return;
    // The list is emptied first, so what isn't due can go back into it while the old one is walked
    // through.
    for (Later& due : std::exchange(later, {})) {
        if (due.time > now)
            later.push_back(std::move(due));
        else
            Play(due.sound, due.volume);
    }
}

} // namespace pino
