// Makes the client's sounds: sound-maker FOLDER. A card room in the evening: paper, cloth, wood, and a harp
// in the corner. All melodies stay in one key, so that two at once never clash.
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "Synth.h"

namespace {

// Notes of the key by their steps: 0 is G3, 7 an octave higher.
double Note(int step) {
    // Half tones above the octave's first note for its seven steps, a major scale. Step 9 is
    // octave 1 and entry 2, so 196 * 2^(1 + 4/12), about 494 Hz.
    constexpr int halfTones[] = {0, 2, 4, 5, 7, 9, 11};
    // Plain division would round -1 to octave 0 and index before the table. With octave -1, step
    // -1 reads entry 6 and lands a half tone below G3. This holds down to step -7, so lower notes
    // need a real floor division here.
    const int octave = step >= 0 ? step / 7 : -1;
    return 196 * std::pow(2, octave + halfTones[step - 7 * octave] / 12.0);
}

// One note of a melody: `at` is in seconds from the melody's own start, and `step` goes to Note.
struct Tone {
    double at;
    int step;
    double gain = 1;
};
// The strings are mixed dry and the room is added once over the sum, so overlapping notes share
// one tail. `ring` is the length of each string, so the melody lasts at least until the last `at`
// plus `ring`.
Sound Harp(std::initializer_list<Tone> tones, double ring, double brightness = 1) {
    Sound sound;
    for (const Tone& tone : tones) sound.Add(tone.at, Pluck(Note(tone.step), ring, brightness), tone.gain);
    return sound.Room(0.25);
}
Sound Bars(std::initializer_list<Tone> tones, double ring) {
    Sound sound;
    for (const Tone& tone : tones) sound.Add(tone.at, Bar(Note(tone.step), ring), tone.gain);
    return sound.Room(0.2);
}

Sound CardRelease() {
    return Slide(0.17, 2300, 11).Add(0.11, Felt(1.2, 12), 0.25);
}
// The thump lands while the paper still slides, and the edge snaps 3 ms after it, so the three are
// heard as one event.
Sound Card() {
    return Slide(0.07, 2600, 21).Add(0.04, Felt(0.9, 22), 0.8).Add(0.043, Flick(1900, 23), 0.5);
}
Sound Click() {
    return Wood(620, 0.010).Add(0, Felt(0.8, 31), 0.25);
}
Sound Hover() {
    return Felt(0.7, 81).Add(0, Wood(900, 0.005), 0.3);
}

Sound Shuffle() {
    Sound sound;
    // A fixed seed, so each run draws the same sequence. The flicks take seeds 112 to 137 and 150
    // to 179, so no two share their noise.
    Noise chance(111);
    // Two halves fall into each other, then the bridge collapses.
    double at = 0;
    for (int i = 0; i < 26; ++i) {
        sound.Add(at, Flick(chance.Between(1500, 2600), 112 + i), chance.Between(0.5, 1));
        at += chance.Between(0.014, 0.026);
    }
    at += 0.1;
    for (int i = 0; i < 30; ++i) {
        sound.Add(at, Flick(chance.Between(1900, 3000), 150 + i), chance.Between(0.3, 0.6) * (1 - i / 45.0));
        // The gaps shrink from 13 ms to about 7 ms while the gain factor above falls from 1 to
        // about 0.36: the bridge speeds up as it dies away.
        at += 0.013 - i * 0.0002;
    }
    return sound.Add(at, Felt(1.1, 190), 0.8).Room(0.12);
}

Sound Chip() {
    return Wood(1480, 0.009).Add(0.012, Wood(1730, 0.007), 0.45);
}

Sound ReelStop() {
    return Wood(300, 0.022).Add(0, Felt(1.1, 171), 0.9).Room(0.12);
}

// The pegs are 0.06 s apart, from 0.024 s to 0.924 s, so the step across the seam is 0.06 s too.
// The peg count must stay a multiple of 4, or the accent on every fourth peg stumbles at each
// repeat. Wrap carries the last peg's ringing over to the start.
Sound Spin() { // a wheel with wooden pegs; it loops
    constexpr double length = 0.96;
    constexpr int pegs = 16;
    Sound sound;
    for (int i = 0; i < pegs; ++i) {
        const double at = (i + 0.4) * length / pegs;
        sound.Add(at, Wood(i % 2 ? 430 : 400, 0.008), i % 4 ? 0.7 : 0.9).Add(at, Felt(1, 180 + i), 0.4);
    }
    return sound.Wrap(length);
}

// The harp is a finished sound mixed in at 0.25 s, so its second note, at 0.06 s of its own time,
// is heard at 0.31 s.
Sound StartSpin() {
    return Slide(0.3, 900, 191)
        .Add(0, Wood(260, 0.02), 0.5)
        .Add(0.24, Wood(340, 0.02), 0.8)
        .Add(0.25, Harp({{0, 4}, {0.06, 7}}, 0.7), 0.35);
}

Sound Unlock() {
    return Wood(700, 0.012)
        .Add(0.09, Wood(880, 0.014))
        .Add(0.17, Harp({{0, 7}, {0.09, 11}, {0.18, 14}}, 1.1), 0.8);
}

// `file` is a path below the output folder, without its extension. `volume` must be above zero,
// because main divides by it.
struct Entry {
    const char* file;
    double volume; // at which the client plays it: it is made so that all seem about equally loud then
    Sound sound;
    double louder = 0; // than the others, in decibels
};

// Writes a WAV file with one channel of 16-bit samples, built in memory first so that the sizes in
// the header are known.
void Save(const std::filesystem::path& path, const Sound& sound) {
    const auto bytes = static_cast<std::uint32_t>(sound.samples.size() * 2);
    std::string data;
    // Appends the lowest `size` bytes, low byte first, as WAV wants its numbers.
    const auto put = [&](std::uint32_t value, int size) {
        for (int i = 0; i < size; ++i) data += static_cast<char>(value >> (8 * i));
    };
    // The RIFF size leaves out its own first 8 bytes: 36 is what remains of the 44-byte header.
    data += "RIFF", put(36 + bytes, 4), data += "WAVEfmt ";
    put(16, 4), put(1, 2), put(1, 2), put(sampleRate, 4), put(sampleRate * 2, 4), put(2, 2), put(16, 2);
    data += "data", put(bytes, 4);
    // Clamping keeps loud samples from wrapping around to the opposite sign. Negative values
    // survive the unsigned cast: -1 becomes -32767, whose low two bytes are 01 80 in file order.
    for (const double sample : sound.samples)
        put(static_cast<std::uint32_t>(std::lround(std::clamp(sample, -1.0, 1.0) * 32767)), 2);
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    // The flush brings out errors, such as a full disk, while they can still be reported; the
    // destructor would swallow them.
    if (!file.write(data.data(), data.size()).flush())
        throw std::runtime_error("can't write " + path.string());
}

} // namespace

int main(int count, char** arguments) {
    if (count != 2) return std::cerr << "usage: sound-maker FOLDER\n", 2;
    const Entry entries[] = {
        {"game/card_release_01", 1, CardRelease()},
        {"generic/Card", 1, Card()},
        {"generic/Click", 0.4, Click()},
        {"generic/feedback_copper", 1, Harp({{0, 4}, {0.14, 7}}, 1.1, 0.6)},
        {"generic/feedback_silver", 1, Harp({{0, 4}, {0.13, 7}, {0.26, 9}}, 1.2, 0.8)},
        {"generic/Lost", 0.5, Harp({{0, 5}, {0.2, 3}, {0.42, 1, 0.8}}, 1.3, 0.2)},
        // Calls whoever looks elsewhere while his time runs out.
        {"generic/Message", 0.4, Bars({{0, 11}, {0.13, 14, 0.8}}, 0.8), 6},
        {"generic/Mouse_Over", 0.01, Hover()},
        {"generic/Private_Message", 0.25, Bars({{0, 9}, {0.11, 11, 0.8}, {0.22, 9, 0.6}}, 0.7)},
        {"generic/Round_End", 0.15,
         Harp({{0, 0}, {0.07, 4}, {0.14, 7}, {0.21, 9}, {0.28, 11, 0.8}}, 1.8, 0.7)},
        {"generic/Shuffle", 1, Shuffle()},
        {"generic/Won", 0.3,
         Harp({{0, 0},
               {0.12, 4},
               {0.24, 7},
               {0.36, 9},
               {0.48, 11},
               {0.66, 14},
               {0.66, 7, 0.6},
               {0.66, 0, 0.7}},
              1.9)},
        {"leveling/coin_count", 0.4, Chip()},
        {"leveling/level_up", 0.24,
         Harp({{0, 7}, {0.1, 9}, {0.2, 11}, {0.34, 14}, {0.34, 4, 0.7}, {0.5, 16, 0.5}}, 1.6)},
        {"leveling/unlock_item", 0.4, Unlock()},
        {"Slots/BonusStart", 1,
         Harp(
             {{0, 0}, {0.07, 1}, {0.14, 2}, {0.21, 4}, {0.28, 5}, {0.35, 7}, {0.42, 8}, {0.49, 9}, {0.6, 11}},
             1.2)},
        {"Slots/ReelStopSound", 0.24, ReelStop()},
        {"Slots/SpinSound", 0.12, Spin()},
        {"Slots/StartSpin", 0.4, StartSpin()},
        {"Slots/WinSound", 0.4, Harp({{0, 7}, {0.09, 9}, {0.18, 11}}, 1)},
        {"Slots/WinSoundMedium", 0.4,
         Harp({{0, 4}, {0.09, 7}, {0.18, 9}, {0.27, 11}, {0.4, 14}, {0.4, 7, 0.6}}, 1.4)},
    };
    constexpr double heard = -29, mostPeak = 0.89; // decibels; a tenth of headroom
    for (const auto& [file, volume, made, louder] : entries) {
        Sound sound = made;
        // Scaling by a factor moves the loudness by 20 * log10 of it, and the division makes up
        // for the client's volume. A sound at -20 dB with volume 0.4 and 6 dB extra needs
        // 10^(-3/20) / 0.4, about 1.77.
        const double wanted = std::pow(10, (heard + louder - Loudness(sound)) / 20) / volume;
        double peak = 0;
        for (const double sample : sound.samples) peak = std::max(peak, std::abs(sample));
        // The peak limit wins over equal loudness: with a peak of 0.5 the gain stops at 1.78, and
        // the sound then stays quieter than wanted.
        const double gain = std::min(wanted, mostPeak / peak);
        for (double& sample : sound.samples) sample *= gain;
        sound.Smooth(0.0005, 0.005);
        Save(std::filesystem::path(arguments[1]) / (std::string(file) + ".wav"), sound);
        // Loudness is measured again after the fades, with the client's volume added, so a value
        // below the target shows which sounds the peak limit held back.
        if (std::getenv("VERBOSE"))
            std::printf("%-26s %5.2f s  peak %.2f  heard %.1f\n", file, sound.samples.size() / sampleRate,
                        peak * gain, Loudness(sound) + 20 * std::log10(volume));
    }
}
