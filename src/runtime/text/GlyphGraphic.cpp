/*
 * Turns one glyph into a textured quad: the pen comes in pixels and the size in units, the picture
 * comes from the world's Glyphs, and the corners go back into units for the mesh.
 */
#include "runtime/text/GlyphGraphic.h"

#include "runtime/draw/Sprite.h"
#include "runtime/text/Glyphs.h"

namespace pino {

void GlyphGraphic::BuildMesh(Mesh& made) {
    // AddGlyph divides by PixelsPerUnit(), so nothing is built while that is 0.
    if (PixelsPerUnit() > 0) BuildGlyphs(made);
}

void GlyphGraphic::AddGlyph(Mesh& made, FontId font, std::uint32_t glyph, float size, Vec2 pen,
                            const TextGradient& colors, bool isSlanted) {
    Glyphs& glyphs = GetWorld().System<Glyphs>();
    const float pixelSize = Glyphs::PixelSize(size * PixelsPerUnit());
    const auto steps = float(Glyphs::StepsPerPixel(pixelSize));
    // Rounded to the steps that Glyphs keeps, so that the picture fits the place: with 4 steps,
    // 10.3 becomes 10.25.
    const float x = std::round(pen.x * steps) / steps;
    const Glyphs::Glyph& drawn = glyphs.Get(font, glyph, pixelSize, x, isSlanted);
    if (!drawn.sprite) return;
    const Sprite& sprite = *drawn.sprite;
    // The part of x between two pixels is already drawn into the picture, so the quad itself
    // starts at a whole pixel.
    const float left = std::floor(x) + float(drawn.left), right = left + float(sprite.width);
    const float top = std::round(pen.y) + float(drawn.top), bottom = top - float(sprite.height);
    const auto colorAt = [&](float y) {
        if (colors.top == colors.bottom) return colors.top;
        // At 40 pixels the capitals are about 29 high, so an edge 14.5 above the pen gets an even
        // mix of both colours.
        const float height = (y - pen.y) / (pixelSize * Fonts::capHeight);
        return Lerp(colors.bottom, colors.top, std::clamp(height, 0.0f, 1.0f));
    };
    const Color upper = colorAt(top), lower = colorAt(bottom);
    const auto u = float(sprite.x), v = float(sprite.y), u2 = u + float(sprite.width),
               v2 = v + float(sprite.height);
    const float unit = 1 / PixelsPerUnit();
    made.AddQuad(sprite.page, {{{left * unit, bottom * unit}, {u, v2}, lower},
                               {{right * unit, bottom * unit}, {u2, v2}, lower},
                               {{right * unit, top * unit}, {u2, v}, upper},
                               {{left * unit, top * unit}, {u, v}, upper}});
}

} // namespace pino
