/*
 * Draws rounded rectangles by stretching small pictures of one corner. Get looks up the corner for
 * a kind, radius and width, or computes it from the distance to the edge and puts it on the shared
 * pages. Add lays it out as up to nine quads, with the same picture mirrored into the other
 * corners. Corners stay in a table until LetGo drops the unseen ones or OnPhase clears a table
 * grown too large.
 */
#include "runtime/draw/RoundedRects.h"

#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprite.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr float steps = 4; // in which radius and width are told apart, for each pixel

float RadiusOf(const RoundedRect& rect) {
    // The result is in screen pixels: radius 30 in an area of 40 by 100, at pixel 0.5, gives 20 /
    // 0.5 = 40.
    return std::clamp(rect.radius, 0.0f, std::min(rect.area.width, rect.area.height) / 2) / rect.pixel;
}

// How far a point lies outside the edge; it is given by its distances from the two sides.
float Distance(float x, float y, float radius) {
    // Negative inside. Near the curve the distance to its centre counts, elsewhere that to the
    // nearer side: with radius 10, (10, 0) gives 10 - 10 = 0 and (13, 12) gives -2 - 10 = -12.
    const float dx = radius - x, dy = radius - y;
    return std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f)) + std::min(std::max(dx, dy), 0.0f) - radius;
}

} // namespace

RoundedRects::RoundedRects(World& aWorld) : WorldSystem(aWorld) {
    world.System<Sprites>().onLetGo.AddListener(this, &RoundedRects::LetGo);
}

// Their places on the pages go to others, so whoever shows one draws itself anew.
void RoundedRects::OnPhase(Phase phase) {
    constexpr std::size_t most = 1000; // after many sizes have come and gone
    if (phase != Phase::INPUT || corners.size() < most) return;
    corners.clear();
    world.System<Drawing>().ForgetMeshes();
}

void RoundedRects::LetGo() {
    std::erase_if(corners, [](const auto& entry) { return entry.second.picture->IsUnseen(); });
}

const RoundedRects::Corner& RoundedRects::Get(Kind kind, float wantedRadius, float wantedWidth) {
    // Rounded to quarter pixels, so that nearly equal sizes share a picture: 7.3 becomes 29, which
    // stands for 7.25. The picture is drawn from the rounded values and so depends on the key
    // alone.
    const std::tuple key(kind, std::lround(wantedRadius * steps), std::lround(wantedWidth * steps));
    if (const auto found = corners.find(key); found != corners.end()) return found->second;

    const float radius = float(std::get<1>(key)) / steps, width = float(std::get<2>(key)) / steps;
    const auto strength = [&](float distance) {
        if (kind == Kind::SOFT) {
            const float t = std::clamp((distance / width + 1) / 2, 0.0f, 1.0f);
            return 1 - t * t * (3 - 2 * t);
        }
        // The covered share falls from 1 to 0 between half a pixel inside and half a pixel
        // outside. An outline is the whole shape less the one that begins width further in.
        const auto covered = [](float d) { return std::clamp(0.5f - d, 0.0f, 1.0f); };
        return covered(distance) - (kind == Kind::OUTLINE ? covered(distance + width) : 0);
    };
    const int outside = kind == Kind::SOFT ? int(std::ceil(width)) + 1 : 1;
    // Far enough in for the curve to have ended and the strength to be even, as the last pixels
    // are stretched over the middle. A fill with radius 10 gives 11, and a side of 1 + 11 + 1 =
    // 13.
    const int inside = int(std::ceil(std::max(radius, kind == Kind::FILL ? 0.5f : width + 0.5f) + 0.5f));
    const int side = outside + inside + 1; // the last one only for smooth drawing of the one before
    Pixels pixels(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const float distance = Distance(float(x - outside) + 0.5f, float(y - outside) + 0.5f, radius);
            std::uint8_t* pixel = pixels.At(x, y);
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = std::uint8_t(strength(distance) * 255 + 0.5f);
        }
    // A map leaves its entries in place, so the reference holds until this entry is dropped.
    return corners[key] = {world.System<Sprites>().Atlas().Add(pixels, "corner"), outside, inside};
}

// `step`: the size of a pixel of the corner's picture.
void RoundedRects::Add(Mesh& mesh, const Corner& corner, const RoundedRect& rect, float step, Color top,
                       Color bottom) {
    const Rect& area = rect.area;
    const Sprite& picture = *corner.picture;
    const float margin = (float(corner.outside) - 0.5f) * step; // half a pixel fades out the edges of turned ones
    struct Line {
        float place, texel;
    };
    const auto lines = [&](float start, float size, int origin) {
        // No further than the middle, or opposite corners would overlap. With step 1, outside 1,
        // inside 11, start 100, size 40 and origin 200, the places are 99.5, 111, 129, 140.5 and
        // the texels 200.5, 212, 212, 200.5.
        const float inner = std::min(float(corner.inside) * step, size / 2);
        const float outerTexel = float(origin) + 0.5f, innerTexel = float(origin + corner.outside) + inner / step;
        return std::array<Line, 4>{{{start - margin, outerTexel},
                                    {start + inner, innerTexel},
                                    {start + size - inner, innerTexel},
                                    {start + size + margin, outerTexel}}};
    };
    const auto columns = lines(area.x, area.width, picture.x), rows = lines(area.y, area.height, picture.y);
    const auto colorAt = [&](float y) {
        return top == bottom ? top : Lerp(bottom, top, std::clamp((y - area.y) / area.height, 0.0f, 1.0f));
    };
    // The last pixel stands for the whole middle. If it is empty, the middle quad would show
    // nothing.
    const bool isHollow = picture.page->pixels.At(picture.x + picture.width - 1, picture.y + picture.height - 1)[3] == 0;
    for (int row = 0; row < 3; ++row) {
        const Line low = rows[row], high = rows[row + 1];
        if (high.place <= low.place) continue;
        const Color lower = colorAt(low.place), upper = colorAt(high.place);
        for (int column = 0; column < 3; ++column) {
            const Line left = columns[column], right = columns[column + 1];
            if (right.place <= left.place || (isHollow && row == 1 && column == 1)) continue;
            mesh.AddQuad(picture.page, {{{left.place, low.place}, {left.texel, low.texel}, lower},
                                        {{right.place, low.place}, {right.texel, low.texel}, lower},
                                        {{right.place, high.place}, {right.texel, high.texel}, upper},
                                        {{left.place, high.place}, {left.texel, high.texel}, upper}});
        }
    }
}

void RoundedRects::Fill(Mesh& mesh, const RoundedRect& rect, Color top, Color bottom) {
    Add(mesh, Get(Kind::FILL, RadiusOf(rect), 0), rect, rect.pixel, top, bottom);
}

void RoundedRects::Outline(Mesh& mesh, const RoundedRect& rect, Color color, float width) {
    Add(mesh, Get(Kind::OUTLINE, RadiusOf(rect), width / rect.pixel), rect, rect.pixel, color, color);
}

void RoundedRects::Soft(Mesh& mesh, const RoundedRect& rect, Color color, float size) {
    // A few pixels are enough for what is soft, however large it is.
    constexpr float most = 6;
    const float step = std::max(rect.pixel, size / most);
    // The radius goes from screen pixels to those of the picture: size 24 at pixel 1 has step 4,
    // so radius 12 becomes 3. The width is kept above 0 because Get divides by it.
    Add(mesh, Get(Kind::SOFT, RadiusOf(rect) * rect.pixel / step, std::max(size / step, 0.5f)), rect, step, color, color);
}

} // namespace pino
