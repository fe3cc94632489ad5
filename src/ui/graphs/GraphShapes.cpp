/*
 * Builds the triangles of lines, dots and ring pieces. Line cuts its points at sharp turns and
 * passes the parts to Piece, which moves them to both sides by half the width; Sector computes an
 * outer and an inner arc. Both end in Band, which fills the space between two rows of points and
 * adds the fading edge. Only Dot goes another way, through RoundedRects.
 */
#include "ui/graphs/GraphShapes.h"

#include <numbers>

#include "runtime/World.h"
#include "runtime/draw/RoundedRects.h"
#include "runtime/draw/Sprite.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

// The direction to the left of the way through a corner, so long that lines beside it keep their distance.
Vec2 Left(Vec2 before, Vec2 at, Vec2 after) {
    // A quarter turn to the left: the way (1, 0) gives (0, 1). Two equal points have no direction
    // and give zero instead of a division by zero.
    const auto turned = [](Vec2 from, Vec2 to) {
        const Vec2 way = to - from;
        const float length = way.Length();
        return length > 0 ? Vec2{-way.y / length, way.x / length} : Vec2();
    };
    const Vec2 a = turned(before, at), b = turned(at, after);
    const Vec2 sum = a + b;
    const float square = sum.x * sum.x + sum.y * sum.y;
    constexpr float sharpest = 0.5f; // beyond that the corner is cut
    // On a straight way the sum is (0, 2) and its square 4, so the result has length 1. At a right
    // angle the square is 2 and the length 1.41, which reaches the corner of the outline.
    return square > 0 ? sum * (2 / std::max(square, sharpest)) : b;
}

} // namespace

GraphShapes::GraphShapes(World& aWorld, Mesh& aMesh, float aPixel) : world(aWorld), mesh(aMesh), pixel(aPixel) {}

void GraphShapes::Band(const std::vector<Vec2>& left, const std::vector<Vec2>& right, Color color) {
    const Sprite& white = *world.System<Sprites>().Atlas().White();
    // Every corner uses the same white texel, so the colours of the corners alone decide what is
    // seen.
    const Vec2 texel{float(white.x), float(white.y)};
    const Color outside{color.r, color.g, color.b, 0};
    for (std::size_t i = 1; i < left.size(); ++i)
        mesh.AddQuad(white.page, {{right[i - 1], texel, color}, {right[i], texel, color}, {left[i], texel, color},
                                  {left[i - 1], texel, color}});
    // Along the left side and back along the right one, the outline runs clockwise. Left then
    // points outwards; with the sides swapped, the edge would fade into the shape.
    std::vector<Vec2> edge = left;
    edge.insert(edge.end(), right.rbegin(), right.rend());
    std::vector<Vec2> outer;
    for (std::size_t i = 0; i < edge.size(); ++i)
        outer.push_back(edge[i] + Left(edge[(i + edge.size() - 1) % edge.size()], edge[i], edge[(i + 1) % edge.size()]) * pixel);
    for (std::size_t i = 0; i < edge.size(); ++i) {
        const std::size_t next = (i + 1) % edge.size();
        mesh.AddQuad(white.page, {{edge[i], texel, color}, {outer[i], texel, outside}, {outer[next], texel, outside},
                                  {edge[next], texel, color}});
    }
}

void GraphShapes::Line(const std::vector<Vec2>& points, float width, Color color) {
    // Where it turns back sharply, the sides of one band would meet: another one begins there.
    const auto turnsBack = [&](std::size_t i) {
        const Vec2 in = points[i] - points[i - 1], out = points[i + 1] - points[i];
        return in.x * out.x + in.y * out.y < 0;
    };
    std::size_t first = 0;
    // Fewer than two points draw nothing.
    for (std::size_t i = 1; i < points.size(); ++i) {
        const bool isLast = i + 1 == points.size();
        // The last point is tested first, because turnsBack reads the point after it.
        if (!isLast && !turnsBack(i)) continue;
        Piece(std::span(points).subspan(first, i + 1 - first), width, color);
        // The pieces share this point, and the dot fills the notch between their square ends.
        if (!isLast) Dot(points[i], width / 2, color);
        first = i;
    }
}

void GraphShapes::Piece(std::span<const Vec2> points, float width, Color color) {
    // With a width of 2 and a pixel of 1 the solid part is 1 wide, and a fading pixel lies on each
    // side.
    const float half = std::max(width - pixel, pixel / 2) / 2; // the fading edges make it wider
    std::vector<Vec2> left, right;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vec2 at = points[i];
        // At the ends the neighbour is mirrored, so that the line is cut off at a right angle.
        // This needs at least two points, which Line ensures.
        const Vec2 before = i > 0 ? points[i - 1] : at + at - points[i + 1];
        const Vec2 after = i + 1 < points.size() ? points[i + 1] : at + at - before;
        const Vec2 aside = Left(before, at, after) * half;
        left.push_back(at + aside);
        right.push_back(at - aside);
    }
    Band(left, right, color);
}

void GraphShapes::Dot(Vec2 center, float radius, Color color) {
    const Rect area{center.x - radius, center.y - radius, radius * 2, radius * 2};
    world.System<RoundedRects>().Fill(mesh, {area, radius, pixel}, color, color);
}

void GraphShapes::Sector(Vec2 center, float inner, float outer, float from, float to, Color color) {
    // A whole turn with a radius of 50 pixels takes 50 steps, a quarter 13.
    const int steps = std::max(1, int(std::ceil((to - from) * outer / pixel)));
    std::vector<Vec2> far, near;
    for (int i = 0; i <= steps; ++i) {
        const float angle = Lerp(from, to, float(i) / float(steps)) * 2 * std::numbers::pi_v<float>;
        // Sine for x and cosine for y make 0 the top and a quarter the right.
        const Vec2 way{std::sin(angle), std::cos(angle)};
        far.push_back(center + way * outer);
        near.push_back(center + way * inner);
    }
    Band(far, near, color);
}

} // namespace pino
