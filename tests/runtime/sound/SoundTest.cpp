/*
 * Checks sound at three levels: the player's bookkeeping against a device that merely records, the
 * real device on SDL's dummy driver, and the sound files themselves. The player turns calls and
 * frames into starts, stops and volumes, which the recording lists in order of their start. The
 * real device works on its own thread, so its tests wait for that thread before they look. The
 * last test reads each file directly and computes how loud it is at the volume the client uses.
 */
#include <SDL.h>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "runtime/sound/SoundPlayer.h"

namespace pino {
namespace {

TEST(SoundPlayer, MixesLoopsMutesAndWaits) {
    Clock clock;
    World world(clock);
    auto& player = world.System<SoundPlayer>();
    // Without a device these calls must be harmless, and nothing may be kept for later: the
    // recording below begins with Card.
    player.Play("too early"); // there is no device yet
    player.PlayLoop("Reels", "too early");
    player.StopLoop("Reels");
    auto made = std::make_unique<RecordingSoundDevice>();
    // Taken before the device is handed over. The object itself stays where it is when the pointer
    // moves, so the references hold as long as the player keeps the device.
    const auto& played = made->played;
    const int& vibrations = made->vibrations;
    player.SetDevice(std::move(made));

    player.Play("Card", 0.5f);
    // The last argument is a delay in seconds, so only Card has started so far.
    player.Play("Click", 0.4f, 0.2);
    ASSERT_EQ(played.size(), 1u);
    // The 9 must not count towards the delay. It takes the two steps of 0.1 that follow to bring
    // Click.
    clock.Step(0, 9, {}); // the game stands still
    world.RunFrame();
    EXPECT_EQ(played.size(), 1u);
    for (int i = 0; i < 2; ++i) {
        clock.Step(0.1);
        world.RunFrame();
    }
    ASSERT_EQ(played.size(), 2u);
    EXPECT_EQ(played[1].sound, "Click");

    player.PlayLoop("Reels", "Spin", 0.2f);
    // Muting one loop sets its volume to 0 and leaves it running, while Card keeps its 0.5.
    player.SetMuted("Reels", true);
    EXPECT_EQ(played[2].volume, 0);
    EXPECT_EQ(played[0].volume, 0.5f);
    player.SetMuted(true);
    // The two kinds of muting are independent: freeing Reels changes nothing while everything is
    // muted. Sounds started meanwhile are recorded too, with volume 0, as Spin at index 3 and Card
    // at index 4.
    player.SetMuted("Reels", false);
    player.PlayLoop("Reels", "Spin", 0.3f); // starts over
    player.Play("Card");
    EXPECT_TRUE(played[2].isStopped);
    for (const auto& sound : played) EXPECT_EQ(sound.volume, 0) << sound.sound;
    // Each sound gets back the volume it was asked to play at.
    player.SetMuted(false);
    EXPECT_EQ(played[0].volume, 0.5f);
    EXPECT_EQ(played[3].volume, 0.3f);
    EXPECT_TRUE(played[3].loops);
    player.StopLoop("Reels");
    // Stopping a loop that has already stopped does nothing, and the single Card at index 4 is not
    // touched.
    player.StopLoop("Reels");
    EXPECT_TRUE(played[3].isStopped);
    EXPECT_FALSE(played[4].isStopped);
    player.Vibrate();
    EXPECT_EQ(vibrations, 1);
}

// The device has a thread of its own, which does one thing after the other.
void WaitFor(SoundDevice& device) {
    // A sound without a file ends as soon as the thread comes to it, and by then all that was
    // asked before is done.
    const auto mark = device.Start("missing", 1, false);
    while (device.IsPlaying(mark)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

TEST(SoundDevice, SurvivesWhatIsMissingOrDamaged) {
    std::vector<std::string> lines;
    log::SetListener([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
    SDL_setenv("SDL_AUDIODRIVER", "none at all", 1);
    const auto late = OpenSoundDevice();
    // The failed attempt has to be over before the variable changes, or the thread might already
    // find the driver that works.
    WaitFor(*late);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1); // the headset is plugged in
    // After a rest the next start opens the output anew and so finds the dummy driver.
    late->Rest();
    const auto heard = late->Start("generic/Lost", 1, false);
    WaitFor(*late);
    EXPECT_TRUE(late->IsPlaying(heard));

    const auto damaged = AssetPath("sounds/damaged.wav");
    // The header announces a huge length and then breaks off. The stream closes at the end of this
    // statement, so the file is complete before the device reads it.
    std::ofstream(damaged) << "RIFF\xff\xff\xff\xffWAVEfmt \x02";
    lines.clear();
    const auto device = OpenSoundDevice();
    for (int i = 0; i < 3; ++i) {
        const auto voice = device->Start("damaged", 1, false);
        WaitFor(*device);
        EXPECT_FALSE(device->IsPlaying(voice));
    }
    // Three starts of the damaged sound and three of the missing one give two lines: each name is
    // reported once.
    EXPECT_EQ(lines.size(), 2u);
    std::filesystem::remove(damaged);
    // The listener refers to the local lines and must not outlive them.
    log::SetListener({});
}

TEST(SoundDevice, RestsOnlyWhenAllIsStill) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    const auto device = OpenSoundDevice();
    const auto loop = device->Start("Slots/SpinSound", 1, true);
    const auto muted = device->Start("Slots/SpinSound", 0, true);
    std::vector<SoundDevice::Voice> flood;
    // Of sixty equal sounds only four may still play afterwards.
    for (int i = 0; i < 60; ++i) flood.push_back(device->Start("generic/Won", 1, false));
    // Comes while the loops are running and must not cut them off.
    device->Rest();
    WaitFor(*device);
    EXPECT_TRUE(device->IsPlaying(loop));
    EXPECT_EQ(std::ranges::count_if(flood, [&](auto voice) { return device->IsPlaying(voice); }), 4); // there is room for others
    device->Stop(loop);
    device->Stop(muted);
    while (device->IsPlaying(loop) || device->IsPlaying(flood.front())) WaitFor(*device);
    EXPECT_FALSE(device->IsPlaying(muted));
    device->Rest();
    const auto next = device->Start("generic/Lost", 1, false); // wakes it
    WaitFor(*device);
    EXPECT_TRUE(device->IsPlaying(next));
}

// All sounds of the client with the volumes at which it plays them.
TEST(Sounds, AreCleanAndEquallyLoud) {
    struct Case {
        const char* file;
        // Limits in decibels below full scale, which a case may replace with its own.
        double volume, leastHeard = -36, mostHeard = -26;
    };
    const Case cases[] = {
        {"game/card_release_01", 1},
        {"generic/Card", 1},
        {"generic/Click", 0.4},
        {"generic/feedback_copper", 1},
        {"generic/feedback_silver", 1},
        {"generic/Lost", 0.5},
        {"generic/Message", 0.4, -25, -20}, // calls whoever looks elsewhere
        {"generic/Mouse_Over", 0.01, -70}, // meant to be a mere breath
        {"generic/Private_Message", 0.25},
        {"generic/Round_End", 0.15},
        {"generic/Shuffle", 1},
        {"generic/Won", 0.3},
        {"leveling/coin_count", 0.4},
        {"leveling/level_up", 0.24},
        {"leveling/unlock_item", 0.4},
        {"Slots/BonusStart", 1},
        {"Slots/ReelStopSound", 0.24},
        {"Slots/SpinSound", 0.12},
        {"Slots/StartSpin", 0.4},
        {"Slots/WinSound", 0.4},
        {"Slots/WinSoundMedium", 0.4},
    };
    for (const auto& [file, volume, leastHeard, mostHeard] : cases) {
        SCOPED_TRACE(file);
        SDL_AudioSpec spec;
        Uint8* data = nullptr;
        Uint32 size = 0;
        const auto path = AssetPath("sounds/" + std::string(file) + ".wav").string();
        ASSERT_TRUE(SDL_LoadWAV(path.c_str(), &spec, &data, &size)) << SDL_GetError();
        // The cast below reads 16-bit numbers in the machine's byte order, so another format has
        // to end the test here.
        ASSERT_EQ(spec.format, AUDIO_S16SYS);
        const std::span samples(reinterpret_cast<const Sint16*>(data), size / 2);
        const double seconds = double(samples.size()) / spec.freq;
        EXPECT_TRUE(seconds > 0.05 && seconds < 3) << seconds;

        int peak = 0;
        double sum = 0, most = 0; // over an eighth of a second
        // At 44100 samples a second these are 5512 samples.
        const std::size_t window = spec.freq / 8;
        const auto power = [&](std::size_t i) { return std::pow(samples[i] / 32768.0, 2); };
        for (std::size_t i = 0; i < samples.size(); ++i) {
            peak = std::max(peak, std::abs(samples[i]));
            // A sliding sum: the new sample comes in and the one that leaves the window goes out,
            // so each step costs the same. The loudest stretch counts, not the average, which
            // silence at the end would lower.
            sum += power(i) - (i < window ? 0 : power(i - window));
            most = std::max(most, sum);
        }
        EXPECT_LT(peak, 30000);
        EXPECT_LT(std::abs(samples.front()), 200); // no clicks
        EXPECT_LT(std::abs(samples.back()), 200);
        // Volume scales the amplitude, hence 20 where the power takes 10. A mean power of 0.01 is
        // -20 dB and a volume of 0.4 takes off about 8, which gives -28 and lies within the usual
        // limits. A sound shorter than the window is still divided by the whole window and counts
        // as quieter.
        const double heard = 10 * std::log10(most / window) + 20 * std::log10(volume);
        EXPECT_GT(heard, leastHeard);
        EXPECT_LT(heard, mostHeard);
        // The samples lie in this buffer, so it is freed after the last look at them.
        SDL_FreeWAV(data);
    }
}

} // namespace
} // namespace pino
