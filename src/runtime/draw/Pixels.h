#pragma once
#include <cstdint>
#include <vector>

namespace pino {

// A picture in memory: straight RGBA, four bytes a pixel, rows from the top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> data;

    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), data(std::size_t(w) * h * 4) {}
    std::uint8_t* At(int x, int y) { return &data[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return &data[(std::size_t(y) * width + x) * 4]; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }
};

} // namespace pino
