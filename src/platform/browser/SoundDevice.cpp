#include "runtime/sound/SoundDevice.h"

#include <set>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "platform/browser/Bridge.h"

namespace pino {

namespace {

// The browser mixes on a thread of its own. Mixed by the client, between two frames, sounds would stutter on phones while
// cards fly.
class PageSoundDevice : public SoundDevice {
public:
    Voice Start(const std::string& sound, float volume, bool loops) override {
        if (loaded.insert(sound).second) Load(sound);
        page_sound_start(++lastVoice, sound.c_str(), volume, loops);
        return lastVoice;
    }
    void SetVolume(Voice voice, float volume) override { page_sound_volume(voice, volume); }
    void Stop(Voice voice) override { page_sound_stop(voice); }
    bool IsPlaying(Voice voice) const override { return page_sound_plays(voice); }
    bool CanVibrate() const override { return PageSetting("canVibrate") == "true"; }
    void Vibrate() override { page_vibrate(); }

private:
    static void Load(const std::string& sound) {
        const auto file = ReadFile(AssetPath("sounds/" + sound + ".wav"));
        if (!file) return log::Error("there is no sound \"{}\"", sound);
        page_sound_load(sound.c_str(), file->data(), file->size());
    }

    std::set<std::string> loaded;
    Voice lastVoice = 0;
};

} // namespace

std::unique_ptr<SoundDevice> OpenSoundDevice() { return std::make_unique<PageSoundDevice>(); }

} // namespace pino
