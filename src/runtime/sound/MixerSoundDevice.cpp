/*
 * Plays WAV files through SDL_mixer and rumbles through the first haptic device that SDL lists.
 * Audio is opened with the first Start, a file is loaded when it is first asked for and its chunk
 * kept until the end. Every voice number carries its channel, so later calls find the channel
 * without a search. When audio or the file can't be had, Start returns 0 and the game goes on
 * silently.
 */
#include <SDL.h>
#include <SDL_mixer.h>
#include <optional>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/sound/SoundDevice.h"

namespace pino {

namespace {

constexpr int channelCount = 32;
constexpr int mostAlike = 4; // of one sound at once; more only get louder

class MixerSoundDevice : public SoundDevice {
public:
    MixerSoundDevice() {
        if (SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0) haptic = SDL_HapticOpen(0);
        // From here on a haptic that is not null is ready to rumble, which CanVibrate and Vibrate
        // rely on.
        if (haptic && SDL_HapticRumbleInit(haptic) != 0) SDL_HapticClose(std::exchange(haptic, nullptr));
    }
    ~MixerSoundDevice() override {
        if (haptic) SDL_HapticClose(haptic);
        if (isOpen.value_or(false)) {
            // Channels first: one that still played would read from a freed chunk.
            Mix_HaltChannel(-1);
            for (const auto& [name, chunk] : chunks) Mix_FreeChunk(chunk);
            Mix_CloseAudio();
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO | SDL_INIT_HAPTIC);
    }

    Voice Start(const std::string& sound, float volume, bool loops) override {
        Mix_Chunk* chunk = Open() ? Load(sound) : nullptr;
        if (!chunk) return 0;
        // Takes the last free channel and counts the copies, including those that still fade out
        // after Stop.
        int alike = 0, channel = -1;
        for (int i = 0; i < channelCount; ++i) {
            if (!Mix_Playing(i))
                channel = i;
            else if (Mix_GetChunk(i) == chunk)
                ++alike;
        }
        if (channel < 0 || alike >= mostAlike) return 0;
        // Before the start, as a channel keeps the volume of what it played last.
        Mix_Volume(channel, ToMixer(volume));
        if (Mix_PlayChannel(channel, chunk, loops ? -1 : 0) < 0) return 0;
        // The serial runs from 1 to 1,000,000, so a voice is never 0 and fits an int. The first
        // sound gets channel 31 and serial 1: 1 * 32 + 31 = 63, and 63 % 32 is 31 again.
        return voices[channel] = (nextSerial = nextSerial % 1'000'000 + 1) * channelCount + channel;
    }
    void SetVolume(Voice voice, float volume) override {
        if (IsPlaying(voice)) Mix_Volume(voice % channelCount, ToMixer(volume));
    }
    void Stop(Voice voice) override {
        if (IsPlaying(voice)) Mix_FadeOutChannel(voice % channelCount, 30); // cut off at once it would click
    }
    bool IsPlaying(Voice voice) const override {
        // Channels are used again: a voice whose number has been replaced there has ended,
        // whatever the channel plays now.
        return voice && voices[voice % channelCount] == voice && Mix_Playing(voice % channelCount);
    }

    bool CanVibrate() const override { return haptic != nullptr; }
    void Vibrate() override {
        if (haptic) SDL_HapticRumblePlay(haptic, 0.5f, 200);
    }

private:
    static int ToMixer(float volume) {
        // Rounded up: the quietest of sounds is still one.
        return static_cast<int>(std::ceil(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
    }
    // With the first sound: it takes its time, and browsers want no sound before the player has touched something.
    bool Open() {
        if (isOpen) return *isOpen;
        isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
        if (*isOpen)
            Mix_AllocateChannels(channelCount);
        else
            log::Info("no sound: {}", SDL_GetError());
        return *isOpen;
    }
    Mix_Chunk* Load(const std::string& sound) {
        // Null stays in the map when loading fails, so the file is neither tried nor logged again.
        const auto [entry, isNew] = chunks.try_emplace(sound, nullptr);
        if (isNew) {
            entry->second = Mix_LoadWAV(AssetPath("sounds/" + sound + ".wav").string().c_str());
            if (!entry->second) log::Error("sound \"{}\" can't be played: {}", sound, SDL_GetError());
        }
        return entry->second;
    }

    std::optional<bool> isOpen; // none: not tried yet
    SDL_Haptic* haptic = nullptr;
    std::map<std::string, Mix_Chunk*> chunks;
    std::array<Voice, channelCount> voices{};
    int nextSerial = 0;
};

} // namespace

std::unique_ptr<SoundDevice> OpenSoundDevice() {
    return std::make_unique<MixerSoundDevice>();
}

} // namespace pino
