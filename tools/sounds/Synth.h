#pragma once
#include <cstdint>
#include <random>
#include <vector>

// The few instruments that the client's sounds are made of: paper, felt, wood, and plucked strings in a small
// room.

constexpr double sampleRate = 44100;

class Sound {
public:
    explicit Sound(double seconds = 0) : samples(static_cast<std::size_t>(seconds * sampleRate)) {}

    // Mixes `other` in, and grows as needed.
    Sound& Add(double at, const Sound& other, double gain = 1);
    // The early reflections and the short tail of a furnished room.
    Sound& Room(double amount);
    // What sticks out over the end sounds at the beginning: for loops.
    Sound& Wrap(double seconds);
    // Silence at both ends, so that nothing clicks.
    Sound& Smooth(double in, double out);

    std::vector<double> samples;
};

// A steady state-variable filter.
class Filter {
public:
    enum class Kind { LOW, BAND, HIGH };
    Filter(Kind aKind, double frequency, double aWidth = 1.4) : kind(aKind), damping(aWidth) {
        Tune(frequency);
    }
    void Tune(double frequency);
    double operator()(double in);

private:
    Kind kind;
    double damping, g = 0, low = 0, band = 0;
};

class Noise {
public:
    explicit Noise(unsigned seed) : engine(seed) {}
    double operator()() { return engine() / 2147483648.0 - 1; } // -1 to 1
    double Between(double a, double b) { return a + (b - a) * (operator()() + 1) / 2; }

private:
    std::mt19937 engine;
};

// A string of gut or nylon: warm, without edge.
Sound Pluck(double frequency, double seconds, double brightness = 1);
// A wooden bar struck with felt.
Sound Bar(double frequency, double seconds);
// A knock on wood: its pitch, and how long it rings.
Sound Wood(double frequency, double ring);
// A muffled thump on the table's cloth.
Sound Felt(double softness, unsigned seed);
// Paper that slides over cloth; `pitch` is the middle of its hiss.
Sound Slide(double seconds, double pitch, unsigned seed);
// One card's edge that snaps free.
Sound Flick(double pitch, unsigned seed);

// How loud the loudest moment seems to the ear, in decibels.
double Loudness(const Sound& sound);
