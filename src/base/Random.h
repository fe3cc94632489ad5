#pragma once
#include <cstdint>
#include <random>

namespace pino {

// Random numbers for the game, repeatable from a seed. Never for secrets: those come from SecureRandom.
class Random {
public:
    explicit Random(std::uint64_t seed) : engine(seed) {}

    // A whole number from `first` up to, not including, `end`.
    int Between(int first, int end) { return std::uniform_int_distribution(first, end - 1)(engine); }
    int Below(int end) { return Between(0, end); }
    // From 0 up to, not including, 1.
    double Unit() { return std::uniform_real_distribution(0.0, 1.0)(engine); }
    std::mt19937_64& Engine() { return engine; }

private:
    std::mt19937_64 engine;
};

} // namespace pino
