#include "runtime/sound/SoundDevice.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <mutex>
#include <optional>
#include <set>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "base/SideThread.h"

namespace pino {

namespace {

constexpr int channelCount = 32;
constexpr int mostAlike = 4; // of one sound at once; more only get louder

// Opening, closing and loading take their time, so the mixer has a thread of its own.
class MixerSoundDevice : public SoundDevice {
public:
    MixerSoundDevice() {
        if (SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0) haptic = SDL_HapticOpen(0);
        if (haptic && SDL_HapticRumbleInit(haptic) != 0) SDL_HapticClose(std::exchange(haptic, nullptr));
    }
    ~MixerSoundDevice() override {
        if (haptic) SDL_HapticClose(haptic);
        thread.reset();
        for (const auto& [name, chunk] : chunks) Mix_FreeChunk(chunk);
        Close();
        SDL_QuitSubSystem(SDL_INIT_HAPTIC);
    }

    Voice Start(const std::string& sound, float volume, bool loops) override {
        const Voice voice = ++lastVoice;
        {
            const std::lock_guard lock(mutex);
            playing.insert(voice);
        }
        Do([=, this] {
            voices[Play(sound, volume, loops)] = voice;
            lastHeard = voice;
        });
        return voice;
    }
    void SetVolume(Voice voice, float volume) override {
        Do([=, this] {
            if (const int channel = ChannelOf(voice); channel != none) Mix_Volume(channel, ToMixer(volume));
        });
    }
    void Stop(Voice voice) override {
        Do([=, this] {
            const int channel = ChannelOf(voice);
            if (channel == none) return;
            const bool fades = Mix_FadeOutChannel(channel, 30) > 0; // cut off at once it would click
            if (!fades) Mix_HaltChannel(channel);                   // the mixer fades nothing that is muted
        });
    }
    bool IsPlaying(Voice voice) const override {
        const std::lock_guard lock(mutex);
        return playing.contains(voice);
    }
    void Rest() override {
        Do([this] {
            isMissing = false; // a headset may be there by the next sound
            if (isOpen && Mix_Playing(-1) == 0) Close();
        });
    }

    bool CanVibrate() const override { return haptic != nullptr; }
    void Vibrate() override {
        if (haptic) SDL_HapticRumblePlay(haptic, 0.5f, 200);
    }

private:
    static constexpr int none = channelCount;

    static int ToMixer(float volume) {
        // Rounded up: the quietest of sounds is still one.
        return static_cast<int>(std::ceil(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
    }

    void Do(std::function<void()> work) {
        thread->Do([this, work = std::move(work)]() -> SideThread::Result {
            work();
            const std::lock_guard lock(mutex);
            std::erase_if(playing, [&](Voice voice) { return voice <= lastHeard && ChannelOf(voice) == none; });
            SDL_TLSCleanup(); // SDL keeps its errors for each thread, and does not hear when one of ours ends
            return nullptr;
        });
        thread->Take();
    }

    // --- On the thread

    // The channel that it plays on, or none.
    int Play(const std::string& sound, float volume, bool loops) {
        Mix_Chunk* chunk = Open() ? Load(sound) : nullptr;
        if (!chunk) return none;
        int alike = 0, channel = none;
        for (int i = 0; i < channelCount; ++i) {
            if (!Mix_Playing(i))
                channel = i;
            else if (Mix_GetChunk(i) == chunk)
                ++alike;
        }
        if (channel == none || alike >= mostAlike) return none;
        Mix_Volume(channel, ToMixer(volume));
        return Mix_PlayChannel(channel, chunk, loops ? -1 : 0) < 0 ? none : channel;
    }
    int ChannelOf(Voice voice) const {
        if (!isOpen) return none; // the mixer would look for channels that it has no more
        const int channel = int(std::ranges::find(voices.begin(), voices.begin() + none, voice) - voices.begin());
        return channel != none && Mix_Playing(channel) ? channel : none;
    }
    // With the first sound. Always in the same format, so that sounds of before still fit.
    bool Open() {
        if (isOpen || isMissing) return isOpen;
        constexpr int noOtherFormat = 0;
        const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
        // Some systems complain on the terminal each time: the next attempt waits until there is a device.
        const bool isPromising = !isReported || SDL_GetNumAudioDevices(0) != 0;
        isOpen = isReady && isPromising && Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, noOtherFormat) == 0;
        isMissing = !isOpen;
        if (isOpen) return Mix_AllocateChannels(channelCount), true;
        if (!std::exchange(isReported, true)) log::Info("no sound: {}", SDL_GetError());
        if (isReady) SDL_QuitSubSystem(SDL_INIT_AUDIO); // the next time it looks for devices anew
        return false;
    }
    void Close() {
        if (!std::exchange(isOpen, false)) return;
        Mix_HaltChannel(-1);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Mix_Chunk* Load(const std::string& sound) {
        const auto [entry, isNew] = chunks.try_emplace(sound, nullptr);
        if (isNew) {
            entry->second = Mix_LoadWAV(AssetPath("sounds/" + sound + ".wav").string().c_str());
            if (!entry->second) log::Error("sound \"{}\" can't be played: {}", sound, SDL_GetError());
        }
        return entry->second;
    }

    SDL_Haptic* haptic = nullptr;
    Voice lastVoice = 0;
    mutable std::mutex mutex;
    std::set<Voice> playing; // also those that are on their way to the thread

    Voice lastHeard = 0;
    bool isOpen = false, isMissing = false, isReported = false;
    std::map<std::string, Mix_Chunk*> chunks;
    std::array<Voice, channelCount + 1> voices{}; // the last one takes what is not heard
    std::optional<SideThread> thread{std::in_place};
};

} // namespace

std::unique_ptr<SoundDevice> OpenSoundDevice() {
    return std::make_unique<MixerSoundDevice>();
}

} // namespace pino
