/*
 * Holds pictures as plain bytes that start as zeros, which means transparent black. `Pixels` adds
 * a width and a height to a buffer that owns its memory, copies deeply and moves cheaply. Nothing
 * checks positions, so callers stay within the size.
 */
#pragma once
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>

#include "base/ZeroedMemory.h"

namespace pino {

// Bytes that are 0 at first; only what is written costs anything.
class ZeroedBytes {
public:
    ZeroedBytes() = default;
    explicit ZeroedBytes(std::size_t aSize) : bytes(static_cast<std::uint8_t*>(AllocateZeroed(aSize))), count(aSize) {
        if (!bytes && aSize > 0) throw std::bad_alloc();
    }
    // Allocates through the constructor above, so a failed copy throws too.
    ZeroedBytes(const ZeroedBytes& other) : ZeroedBytes(other.count) {
        if (count > 0) std::memcpy(data(), other.data(), count);
    }
    // The count goes to 0 with the pointer, so the source is left validly empty.
    ZeroedBytes(ZeroedBytes&& other) noexcept : bytes(std::move(other.bytes)), count(std::exchange(other.count, 0)) {}
    // Taking the argument by value serves copies and moves alike; the old memory goes when `other`
    // ends.
    ZeroedBytes& operator=(ZeroedBytes other) noexcept {
        std::swap(bytes, other.bytes), std::swap(count, other.count);
        return *this;
    }

    std::size_t size() const { return count; }
    std::uint8_t* data() { return bytes.get(); }
    const std::uint8_t* data() const { return bytes.get(); }
    std::uint8_t* begin() { return data(); }
    std::uint8_t* end() { return data() + count; }
    std::uint8_t& operator[](std::size_t i) { return bytes.get()[i]; }
    std::uint8_t operator[](std::size_t i) const { return bytes.get()[i]; }
    friend bool operator==(const ZeroedBytes& a, const ZeroedBytes& b) {
        return a.count == b.count && (a.count == 0 || std::memcmp(a.data(), b.data(), a.count) == 0);
    }

private:
    struct Free {
        // `AllocateZeroed` must therefore return memory that `std::free` accepts.
        void operator()(std::uint8_t* memory) const { std::free(memory); }
    };
    std::unique_ptr<std::uint8_t, Free> bytes;
    std::size_t count = 0;
};

// A picture in memory: straight RGBA, four bytes a pixel, rows from the top.
struct Pixels {
    int width = 0, height = 0;
    ZeroedBytes data;

    Pixels() = default;
    // Widened before multiplying, so large sizes don't overflow `int`. Negative sizes must not get
    // here: they would turn into huge ones.
    Pixels(int w, int h) : width(w), height(h), data(std::size_t(w) * h * 4) {}
    std::uint8_t* At(int x, int y) { return &data[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return data.data() + (std::size_t(y) * width + x) * 4; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }
};

} // namespace pino
