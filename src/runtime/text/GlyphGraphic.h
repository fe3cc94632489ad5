#pragma once
#include "runtime/draw/Graphic.h"
#include "runtime/text/Fonts.h"

namespace pino {

// From the top of the capital letters down to the line that they stand on.
struct TextGradient {
    Color top, bottom;
    friend bool operator==(const TextGradient&, const TextGradient&) = default;
};

// A picture made of glyphs, drawn for the very pixels of the screen: sharp at every scale.
class GlyphGraphic : public Graphic {
public:
    bool IsPixelExact() const override { return true; }

protected:
    void BuildMesh(Mesh& mesh) final;
    // With PixelsPerUnit() above 0.
    virtual void BuildGlyphs(Mesh& mesh) = 0;

    // `pen`: on the base line, in pixels from the object's place. `size` in units.
    void AddGlyph(Mesh& mesh, FontId font, std::uint32_t glyph, float size, Vec2 pen,
                  const TextGradient& colors, bool isSlanted = false);
};

} // namespace pino
