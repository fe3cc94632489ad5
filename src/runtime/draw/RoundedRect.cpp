/*
 * Builds rounded rectangles from quads that take their texture from one white point. Edge gives
 * the outline moved in or out, Inside fills such an outline with level strips, and Ring joins two
 * of them point by point while the alpha changes in between. Fill, Outline and Soft are put
 * together from these.
 */
#include "runtime/draw/RoundedRect.h"

#include <numbers>

#include "runtime/draw/Sprite.h"

namespace pino {

RoundedRect::RoundedRect(Mesh& aMesh, const Sprite& aWhite, Rect anArea, float aRadius, float aPixel)
    : mesh(aMesh), white(aWhite), middle{float(aWhite.x), float(aWhite.y)}, area(anArea), pixel(aPixel) {
    radius = std::clamp(aRadius, 0.0f, std::min(area.width, area.height) / 2);
    // Grows with the root of the radius, which keeps the straight pieces about equally close to
    // the circle: radius 16 at pixel 1 gives 4 * 1.5 + 1 = 7 steps.
    steps = radius <= 0 ? 1 : std::clamp(static_cast<int>(std::sqrt(radius / pixel) * 1.5f) + 1, 3, 24);
}

std::vector<Vec2> RoundedRect::Edge(float outwards) const {
    // Moved in by more than half the shorter side, the box would turn inside out.
    outwards = std::max(outwards, -std::min(area.width, area.height) / 2);
    const float round = std::max(radius + outwards, 0.0f);
    const Rect box{area.x - outwards, area.y - outwards, area.width + 2 * outwards,
                   area.height + 2 * outwards};
    std::vector<Vec2> right;
    for (const bool isTop : {false, true}) {
        const Vec2 center{box.Right() - round, isTop ? box.Top() - round : box.y + round};
        for (int i = 0; i <= steps; ++i) {
            const float angle = (float(i) / steps - (isTop ? 0 : 1)) * std::numbers::pi_v<float> / 2;
            right.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * round);
        }
    }
    std::vector<Vec2> all;
    // The right side runs from low to high; it is mirrored for the left one and then added in
    // reverse. So points i and last - i lie at the same height, which Inside relies on.
    for (const Vec2 point : right) all.push_back({box.x + box.Right() - point.x, point.y});
    all.insert(all.end(), right.rbegin(), right.rend());
    return all;
}

Color RoundedRect::At(float y, Color top, Color bottom) const {
    // Edges moved outwards leave the area, hence the limits.
    return top == bottom ? top : Lerp(bottom, top, std::clamp((y - area.y) / area.height, 0.0f, 1.0f));
}

void RoundedRect::Inside(const std::vector<Vec2>& edge, Color top, Color bottom) {
    const std::size_t last = edge.size() - 1;
    for (std::size_t i = 0; i < last / 2; ++i) {
        const Vec2 low = edge[i], high = edge[i + 1];
        if (high.y - low.y <= 0) continue;
        const Color lowColor = At(low.y, top, bottom), highColor = At(high.y, top, bottom);
        mesh.AddQuad(white.page, {Corner(low, lowColor), Corner(edge[last - i], lowColor),
                                  Corner(edge[last - i - 1], highColor), Corner(high, highColor)});
    }
}

// Both outlines must have the same number of points. The outer colour is that of the inner point,
// with its alpha times outerAlpha.
void RoundedRect::Ring(const std::vector<Vec2>& inner, Color innerTop, Color innerBottom,
                       const std::vector<Vec2>& outer, float outerAlpha) {
    const auto outside = [&](Color color) {
        color.a *= outerAlpha;
        return color;
    };
    for (std::size_t i = 0; i < inner.size(); ++i) {
        const std::size_t next = (i + 1) % inner.size();
        if (inner[i] == inner[next] && outer[i] == outer[next]) continue;
        const Color from = At(inner[i].y, innerTop, innerBottom),
                    to = At(inner[next].y, innerTop, innerBottom);
        mesh.AddQuad(white.page, {Corner(inner[i], from), Corner(outer[i], outside(from)),
                                  Corner(outer[next], outside(to)), Corner(inner[next], to)});
    }
}

void RoundedRect::Fill(Color top, Color bottom) {
    // Full up to half a pixel inside the edge, gone half a pixel outside.
    const auto inner = Edge(-pixel / 2);
    Inside(inner, top, bottom);
    Ring(inner, top, bottom, Edge(pixel / 2), 0);
}

void RoundedRect::Outline(Color color, float width) {
    const auto outer = Edge(-pixel / 2), inner = Edge(pixel / 2 - width);
    Ring(outer, color, color, Edge(pixel / 2), 0);
    // At width 3 and pixel 1 the solid part lies from 2.5 to 0.5 inside the edge. At one pixel or
    // less the two fades leave no room for it.
    if (width > pixel) Ring(inner, color, color, outer, 1);
    Ring(inner, color, color, Edge(-pixel / 2 - width), 0);
}

void RoundedRect::Soft(Color color, float size) {
    // Each some pixels wide: more cannot be told apart, and a table has many cards with small shadows.
    const int rings = std::clamp(static_cast<int>(std::ceil(2 * size / pixel / 3)), 2, 8);
    const auto strength = [](float t) { return 1 - t * t * (3 - 2 * t); };
    auto inner = Edge(-size);
    Inside(inner, color, color);
    for (int i = 1; i <= rings; ++i) {
        // Ring wants the outer alpha relative to the inner one, hence the quotient below. Size 6
        // at pixel 1 makes 4 rings, which end at -3, 0, 3 and 6.
        const float before = strength(float(i - 1) / rings), now = strength(float(i) / rings);
        auto outer = Edge(size * (2.0f * i / rings - 1));
        Color from = color;
        from.a *= before;
        Ring(inner, from, from, outer, before > 0 ? now / before : 0);
        inner = std::move(outer);
    }
}

} // namespace pino
