/*
 * Draws a draw list into a block of pixels on the processor. Rasterize fills the target with the
 * background, then cuts the quads into triangles and paints them in the order of the list. For a
 * triangle, Draw prepares the slopes and finds the rows, DrawRow finds the pixels of a row, and
 * DrawSpan lays texture times vertex colour over them. Colours stay multiplied by their alpha all
 * the way; Rasterize divides it out again at the end.
 */
#include "runtime/draw/Rasterizer.h"

#include <bit>

#include "runtime/draw/Sprite.h"

namespace pino {

namespace {

// Pixels are stored as red, green, blue, alpha but read as whole numbers. Pack and Over rely on
// alpha ending up in the top byte.
static_assert(std::endian::native == std::endian::little);

// Two colour channels of a pixel at once, each with eight bits of room above it.
constexpr std::uint32_t pairMask = 0xff00ff, pairHalf = 0x800080;

// The weights add up to 256, so a channel reaches at most 255 * 256 + 128 = 65408 and cannot spill
// into its neighbour. The high pair already stands in the upper bytes and needs no shift. With
// 100, 200 and t = 64: (19200 + 12800 + 128) >> 8 = 125.
std::uint32_t Mix(std::uint32_t a, std::uint32_t b, std::uint32_t t) { // t: 0 to 256
    const std::uint32_t low = (a & pairMask) * (256 - t) + (b & pairMask) * t + pairHalf;
    const std::uint32_t high = ((a >> 8) & pairMask) * (256 - t) + ((b >> 8) & pairMask) * t + pairHalf;
    return ((low >> 8) & pairMask) | (high & ~pairMask);
}

std::uint32_t Times(std::uint32_t pixel, std::uint32_t factor) { // 0 to 256
    const std::uint32_t low = (pixel & pairMask) * factor + pairHalf;
    const std::uint32_t high = ((pixel >> 8) & pairMask) * factor + pairHalf;
    return ((low >> 8) & pairMask) | (high & ~pairMask);
}

// Each channel is a * b / 255, rounded without a division: 255 * 128 + 128 = 32768, plus 32768 >>
// 8 = 128, and >> 8 gives 128.
std::uint32_t Product(std::uint32_t a, std::uint32_t b) {
    if (b == 0xffffffff) return a;
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const std::uint32_t product = ((a >> shift) & 255) * ((b >> shift) & 255) + 128;
        result |= ((product + (product >> 8)) >> 8) << shift;
    }
    return result;
}

// Alpha from 128 up counts one more, so that 0 keeps the whole background (factor 256) and 255
// none of it (factor 0). No channel of front may exceed its alpha, or the plain addition would
// carry into the next channel.
std::uint32_t Over(std::uint32_t front, std::uint32_t back) {
    const std::uint32_t alpha = front >> 24;
    return front + Times(back, 256 - alpha - (alpha >> 7));
}

std::uint32_t Pack(const ScreenVertex& v) {
    return v.r | v.g << 8 | v.b << 16 | std::uint32_t(v.a) << 24;
}

// A value that changes evenly over a triangle.
struct Slope {
    float atOrigin, perX, perY;
    float At(float x, float y) const { return atOrigin + perX * x + perY * y; }
};

class Triangle {
public:
    Triangle(const TexturePage& aPage, const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c)
        : page(aPage), corners{&a, &b, &c} {}

    void Draw(Pixels& target) {
        const ScreenVertex &a = *corners[0], &b = *corners[1], &c = *corners[2];
        // Twice the area, with a sign that depends on the turning direction. The sign cancels out
        // in the slopes, so both directions are drawn; zero would be a divisor there.
        const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
        if (area == 0) return;
        const auto slope = [&](float va, float vb, float vc) {
            const float x = ((vb - va) * (c.y - a.y) - (vc - va) * (b.y - a.y)) / area;
            const float y = ((vc - va) * (b.x - a.x) - (vb - va) * (c.x - a.x)) / area;
            return Slope{va - x * a.x - y * a.y, x, y};
        };
        const float width = page.pixels.width, height = page.pixels.height;
        u = slope(a.u * width, b.u * width, c.u * width);
        v = slope(a.v * height, b.v * height, c.v * height);
        // The whole triangle takes its texture from one point, so DrawSpan looks up a single texel
        // for a row.
        isPlain = a.u == b.u && b.u == c.u && a.v == b.v && b.v == c.v;
        isOneColor = Pack(a) == Pack(b) && Pack(b) == Pack(c);
        if (!isOneColor) {
            color[0] = slope(a.r, b.r, c.r), color[1] = slope(a.g, b.g, c.g);
            color[2] = slope(a.b, b.b, c.b), color[3] = slope(a.a, b.a, c.a);
        }
        const auto [low, high] = std::minmax({a.y, b.y, c.y});
        // A row counts if its middle, y + 0.5, lies from low up to but not including high: 2.5 to
        // 4.5 gives rows 2 and 3.
        const int first = std::max(0, static_cast<int>(std::ceil(low - 0.5f)));
        const int end = std::min(target.height, static_cast<int>(std::ceil(high - 0.5f)));
        for (int y = first; y < end; ++y) DrawRow(target, y);
    }

private:
    // The pixels whose middle lies inside. Neighbours share their edge exactly: no gaps, nothing drawn twice.
    void DrawRow(Pixels& target, int row) const {
        const float y = row + 0.5f;
        float left = 1e9f, right = -1e9f;
        for (int i = 0; i < 3; ++i) {
            const ScreenVertex *top = corners[i], *bottom = corners[(i + 1) % 3];
            // Triangles that share an edge may name its ends in opposite order. Sorted, both
            // compute the very same x.
            if (std::tie(top->y, top->x) > std::tie(bottom->y, bottom->x)) std::swap(top, bottom);
            // The upper end belongs to the edge, the lower one does not, so a corner between two
            // edges counts once. Level edges drop out here, before the division by their height.
            if (y < top->y || y >= bottom->y) continue;
            const float x = top->x + (bottom->x - top->x) * ((y - top->y) / (bottom->y - top->y));
            left = std::min(left, x), right = std::max(right, x);
        }
        // Limited before the cast, since a float beyond the range of int must not be converted. If
        // no edge was met, left stays above right and the test below returns.
        const int first = std::max(0, static_cast<int>(std::ceil(std::max(left, -1.0f) - 0.5f)));
        const int end = static_cast<int>(std::ceil(std::min(right, target.width + 1.0f) - 0.5f));
        if (first >= std::min(end, target.width)) return;
        auto* pixels = reinterpret_cast<std::uint32_t*>(target.At(0, row));
        DrawSpan(pixels, first, std::min(end, target.width), y);
    }

    void DrawSpan(std::uint32_t* pixels, int first, int end, float y) const {
        const float x = first + 0.5f;
        const std::uint32_t all = Pack(*corners[0]);
        const std::uint32_t texel = isPlain ? Texel(Fixed(u.At(x, y)), Fixed(v.At(x, y))) : 0;
        if (isPlain && isOneColor) {
            const std::uint32_t source = Product(texel, all);
            for (int i = first; i < end; ++i) pixels[i] = Over(source, pixels[i]);
            return;
        }
        std::int64_t atU = Fixed(u.At(x, y)), atV = Fixed(v.At(x, y));
        const std::int64_t stepU = Fixed(u.perX), stepV = Fixed(v.perX);
        for (int i = first; i < end; ++i, atU += stepU, atV += stepV) {
            const std::uint32_t source = isPlain ? texel : Texel(atU, atV);
            // A source of 0 would leave the pixel as it is.
            if (source) pixels[i] = Over(Product(source, isOneColor ? all : ColorAt(i + 0.5f, y)), pixels[i]);
        }
    }

    std::uint32_t ColorAt(float x, float y) const {
        std::uint32_t result = 0;
        for (int k = 0; k < 4; ++k)
            result |= static_cast<std::uint32_t>(std::clamp(color[k].At(x, y) + 0.5f, 0.0f, 255.0f)) << 8 * k;
        return result;
    }

    static std::int64_t Fixed(float value) { return static_cast<std::int64_t>(value * 65536.0); }

    // Between the four nearest pixels of the page.
    std::uint32_t Texel(std::int64_t atU, std::int64_t atV) const {
        atU -= 32768 - 128, atV -= 32768 - 128; // half a pixel, rounded to what the weights can tell apart
        // The whole part is the left or upper neighbour, the next eight bits are the weight of the
        // other one: 3.75 is 245760, less 32640 is 213120, which gives pixel 3 and weight 64 of
        // 256.
        const int x = static_cast<int>(atU >> 16), y = static_cast<int>(atV >> 16);
        const std::uint32_t partX = (atU >> 8) & 255, partY = (atV >> 8) & 255;
        const Pixels& source = page.pixels;
        const auto pixel = [&](int px, int py) {
            // Beyond the border of the page its outermost pixels repeat.
            px = std::clamp(px, 0, source.width - 1), py = std::clamp(py, 0, source.height - 1);
            return reinterpret_cast<const std::uint32_t*>(
                source.data.data())[std::size_t(py) * source.width + px];
        };
        const std::uint32_t top = partX ? Mix(pixel(x, y), pixel(x + 1, y), partX) : pixel(x, y);
        if (!partY) return top;
        return Mix(top, partX ? Mix(pixel(x, y + 1), pixel(x + 1, y + 1), partX) : pixel(x, y + 1), partY);
    }

    const TexturePage& page;
    const ScreenVertex* corners[3];
    Slope u{}, v{}, color[4]{};
    bool isPlain = false, isOneColor = false;
};

} // namespace

Pixels Rasterize(const DrawList& list) {
    Pixels target(static_cast<int>(list.size.x), static_cast<int>(list.size.y));
    const auto toByte = [](float value) { return static_cast<std::uint8_t>(value * 255 + 0.5f); };
    const Color ground = list.background;
    for (std::size_t i = 0; i < target.data.size(); i += 4) {
        target.data[i] = toByte(ground.r * ground.a), target.data[i + 1] = toByte(ground.g * ground.a);
        target.data[i + 2] = toByte(ground.b * ground.a), target.data[i + 3] = toByte(ground.a);
    }
    for (const DrawList::Call& call : list.calls) {
        // Vertices come in fours, in order around the quad. Both halves share the diagonal from 0
        // to 2.
        for (std::uint32_t i = 0; i < call.vertexCount; i += 4) {
            const ScreenVertex* corner = &list.vertices[call.firstVertex + i];
            Triangle(*call.page, corner[0], corner[1], corner[2]).Draw(target);
            Triangle(*call.page, corner[0], corner[2], corner[3]).Draw(target);
        }
    }
    for (std::size_t i = 0; i < target.data.size(); i += 4) {
        const int alpha = target.data[i + 3];
        // Opaque pixels need no division, and 0 cannot be a divisor. Otherwise 64 at alpha 128
        // becomes (16320 + 64) / 128 = 128.
        if (alpha == 0 || alpha == 255) continue;
        for (int k = 0; k < 3; ++k)
            target.data[i + k] =
                static_cast<std::uint8_t>(std::min(255, (target.data[i + k] * 255 + alpha / 2) / alpha));
    }
    return target;
}

} // namespace pino
