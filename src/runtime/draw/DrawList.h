#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "runtime/draw/Graphic.h"

namespace pino {

// A corner as graphics cards take it.
struct ScreenVertex {
    float x, y;              // pixels from the top left
    std::uint8_t r, g, b, a; // premultiplied
    float u, v;              // 0 to 1 of the page
};

// One picture of the scene, ready to be drawn: quads (two triangles each: 0 1 2 and 0 2 3) in a few calls.
struct DrawList {
    struct Call {
        std::shared_ptr<const TexturePage> page;
        std::uint32_t firstVertex, vertexCount;
    };
    Vec2 size;
    Color background; // straight
    std::span<const ScreenVertex> vertices;
    std::vector<Call> calls;
    std::uint64_t version = 0; // another one: another picture
};

} // namespace pino
