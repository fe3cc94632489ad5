/*
 * Builds short sounds from decaying sine partials and filtered noise, and offers the steps to mix,
 * reverberate, loop, fade and measure them. The generators fill a Sound of fixed length and end
 * with Smooth, so that it starts and stops without a click. Filters keep state from one sample to
 * the next, so each signal needs a filter of its own and the samples must be fed in order.
 */
#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double pi = std::numbers::pi;

// A tone that dies away; `decay` is the time to a third.
void AddPartial(Sound& sound, double frequency, double gain, double decay, double phase = 0) {
    // Partials near half the sample rate would fold back as wrong tones, so they are left out. At
    // 48000 samples a second the limit would be 16000.
    if (frequency > sampleRate / 3) return;
    for (std::size_t i = 0; i < sound.samples.size(); ++i) {
        const double t = i / sampleRate;
        sound.samples[i] += gain * std::exp(-t / decay) * std::sin(2 * pi * frequency * t + phase);
    }
}

} // namespace

// Mixes other in from the time `at`, lengthening this sound if needed. `at` must not be negative,
// as it becomes an unsigned index.
Sound& Sound::Add(double at, const Sound& other, double gain) {
    const auto start = static_cast<std::size_t>(at * sampleRate);
    samples.resize(std::max(samples.size(), start + other.samples.size()));
    for (std::size_t i = 0; i < other.samples.size(); ++i) samples[start + i] += gain * other.samples[i];
    return *this;
}

// A small reverb: four echo loops side by side give the density, then two all-pass stages in a row
// blur the single echoes. The dry sound stays and the wet part is added by amount.
Sound& Sound::Room(double amount) {
    // Room for the tail. The longest loop goes round about eight times in 0.35 s, and 0.62 to the
    // eighth leaves some 2 percent.
    samples.resize(samples.size() + static_cast<std::size_t>(0.35 * sampleRate));
    std::vector<double> wet(samples.size());
    for (const double delay : {0.0297, 0.0371, 0.0411, 0.0437}) {
        std::vector<double> line(static_cast<std::size_t>(delay * sampleRate));
        Filter walls(Filter::Kind::LOW, 2600);
        for (std::size_t i = 0; i < samples.size(); ++i) {
            // The slot still holds what was written one delay ago, so it must be read before it is
            // overwritten. The factor 0.62 is below 1, so the loop dies away, and the filter dulls
            // each round.
            double& slot = line[i % line.size()];
            wet[i] += slot / 4;
            slot = samples[i] + 0.62 * walls(slot);
        }
    }
    for (const double delay : {0.005, 0.0017}) {
        std::vector<double> line(static_cast<std::size_t>(delay * sampleRate));
        for (std::size_t i = 0; i < wet.size(); ++i) {
            double& slot = line[i % line.size()];
            // The two factors of 0.6 must match: then the stage shifts phases but leaves the
            // loudness of each frequency as it was.
            const double out = slot - 0.6 * wet[i];
            slot = wet[i] + 0.6 * out;
            wet[i] = out;
        }
    }
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] += amount * wet[i];
    return *this;
}

// Folds what lies past the end back onto the start, so a tail carries on when the sound loops.
// With a length of 4, samples 5 and 9 are both added to sample 1. A shorter sound is filled up
// with silence.
Sound& Sound::Wrap(double seconds) {
    const auto length = static_cast<std::size_t>(seconds * sampleRate);
    for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
    return *this;
}

Sound& Sound::Smooth(double in, double out) {
    const auto fade = [&](double seconds, auto at) {
        const auto count = std::min(samples.size(), static_cast<std::size_t>(seconds * sampleRate));
        // A cosine ramp from 0 through one half in the middle to nearly 1. The product pi * i
        // comes first, which keeps the division in floating point. An empty sound has a count of 0
        // and skips the loop.
        for (std::size_t i = 0; i < count; ++i) at(i) *= 0.5 - 0.5 * std::cos(pi * i / count);
    };
    fade(in, [&](std::size_t i) -> double& { return samples[i]; });
    fade(out, [&](std::size_t i) -> double& { return samples[samples.size() - 1 - i]; });
    return *this;
}

void Filter::Tune(double frequency) {
    // The tangent goes to infinity at half the sample rate, so the ratio stops at 0.45. Just g
    // changes, so a running filter can be retuned.
    g = std::tan(pi * std::min(frequency / sampleRate, 0.45));
}

// One step of a state variable filter. high is solved from the input and both states, then feeds
// band, which feeds low, so the order matters. The band output is scaled by damping to keep its
// peak at 1.
double Filter::operator()(double in) {
    const double high = (in - (damping + g) * band - low) / (1 + g * (g + damping));
    const double newBand = band + g * high, newLow = low + g * newBand;
    band = newBand + g * high;
    low = newLow + g * newBand;
    return kind == Kind::LOW ? newLow : kind == Kind::BAND ? newBand * damping : high;
}

Sound Pluck(double frequency, double seconds, double brightness) {
    Sound sound(seconds);
    for (int n = 1; n <= 12; ++n) {
        // Plucked at two sevenths of its length; high partials die first.
        const double gain = std::abs(std::sin(n * pi * 2 / 7)) / std::pow(n, 2.1 - 0.4 * brightness);
        // At 440 the second partial decays 1.28 times as fast as the first and the third 2.12
        // times. Higher notes widen the gap.
        const double decay = seconds / 3.5 / (1 + 0.28 * (n - 1) * (n - 1) * frequency / 440);
        // Partials lie slightly above whole multiples, as on a stiff string: the twelfth is at
        // about 12.07.
        const double stretch = n * std::sqrt(1 + 0.00008 * n * n);
        AddPartial(sound, frequency * stretch, gain, decay);
        // The slight detuning makes the pair beat, at 440 about once in three seconds.
        AddPartial(sound, frequency * stretch * 1.0008, gain * 0.4, decay * 1.2, 1); // never quite still
    }
    return sound.Smooth(0.004, seconds * 0.4);
}

// The ratios are not whole numbers, which gives the sound of a struck bar. The upper two fade so
// fast that they colour just the attack.
Sound Bar(double frequency, double seconds) {
    Sound sound(seconds);
    AddPartial(sound, frequency, 1, seconds / 4);
    AddPartial(sound, frequency * 3.93, 0.16, seconds / 16);
    AddPartial(sound, frequency * 9.2, 0.03, seconds / 50);
    return sound.Smooth(0.005, seconds * 0.4);
}

Sound Wood(double frequency, double ring) {
    // Eight times the main decay, by which the main tone has fallen to about 0.0003.
    Sound sound(ring * 8);
    AddPartial(sound, frequency, 1, ring);
    AddPartial(sound, frequency * 1.58, 0.5, ring * 0.7);
    AddPartial(sound, frequency * 2.41, 0.3, ring * 0.45);
    AddPartial(sound, frequency * 0.51, 0.5, ring * 1.2);
    return sound.Smooth(0.0015, ring * 3);
}

Sound Felt(double softness, unsigned seed) {
    Sound sound(0.16);
    Noise noise(seed);
    // Softer means duller and longer: a softness of 2 halves the cutoff to 450 and doubles both
    // decays. It must be above 0.
    Filter cloth(Filter::Kind::LOW, 900 / softness), floor(Filter::Kind::HIGH, 90);
    for (std::size_t i = 0; i < sound.samples.size(); ++i)
        sound.samples[i] = 2.5 * floor(cloth(noise())) * std::exp(-(i / sampleRate) / (0.012 * softness));
    AddPartial(sound, 165, 0.5, 0.022 * softness);
    return sound.Smooth(0.002, 0.06);
}

Sound Slide(double seconds, double pitch, unsigned seed) {
    Sound sound(seconds);
    Noise noise(seed);
    Filter paper(Filter::Kind::BAND, pitch, 1.1), soft(Filter::Kind::LOW, 5200), grain(Filter::Kind::LOW, 70);
    for (std::size_t i = 0; i < sound.samples.size(); ++i) {
        const double t = i / (seconds * sampleRate);
        paper.Tune(pitch * (0.75 + 0.5 * t)); // it rises as the card comes to speed
        // Rises faster than it falls, with the peak at about 37 percent of the length, where t to
        // the power 0.7 is one half.
        const double swell = std::pow(std::sin(pi * std::pow(t, 0.7)), 1.6);
        // The slow noise below 70 varies the loudness, which roughens the hiss.
        sound.samples[i] = soft(paper(noise())) * swell * (1 + 6 * grain(noise()));
    }
    return sound.Smooth(0.004, seconds * 0.3);
}

// A burst of noise that is over after 0.03 s, six times its decay, with a faint low tone for some
// body.
Sound Flick(double pitch, unsigned seed) {
    Sound sound(0.03);
    Noise noise(seed);
    Filter paper(Filter::Kind::BAND, pitch, 0.9), soft(Filter::Kind::LOW, 5000);
    for (std::size_t i = 0; i < sound.samples.size(); ++i)
        sound.samples[i] = soft(paper(noise())) * std::exp(-(i / sampleRate) / 0.005);
    AddPartial(sound, pitch * 0.3, 0.12, 0.006);
    return sound.Smooth(0.001, 0.012);
}

// Returns the loudest stretch in decibels. The sum is divided by the full window even if the sound
// is shorter, so a very short sound reads lower.
double Loudness(const Sound& sound) {
    // The ear hears little of the bass, more of the treble, and sums over about an eighth of a second.
    Filter bass(Filter::Kind::HIGH, 60), treble(Filter::Kind::HIGH, 1700);
    const auto window = static_cast<std::size_t>(0.125 * sampleRate);
    std::vector<double> power;
    double sum = 0, most = 0;
    for (const double sample : sound.samples) {
        const double heard = bass(sample) + 0.58 * treble(sample);
        power.push_back(heard * heard);
        // Keeps a running sum over the window instead of adding it up anew. With a window of 3,
        // the fourth sample pushes out the one at index 0.
        sum += power.back() - (power.size() > window ? power[power.size() - 1 - window] : 0);
        most = std::max(most, sum);
    }
    // The small addend keeps silence at -120 instead of minus infinity.
    return 10 * std::log10(most / window + 1e-12);
}
