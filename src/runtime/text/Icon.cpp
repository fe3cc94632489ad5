/*
 * Looks up a sign by its name and draws it in the middle of the object's rectangle.
 */
#include "runtime/text/Icon.h"

#include <stdexcept>

#include "runtime/text/Glyphs.h"

namespace pino {

void Icon::SetIcon(const std::string& newName) {
    if (name == newName) return;
    const auto found = GetWorld().System<Glyphs>().GetFonts().Icon(newName);
    if (!found && !newName.empty()) throw std::invalid_argument("no icon is called \"" + newName + "\"");
    name = newName;
    shape = found.value_or(Fonts::Shape());
    MarkMeshChanged();
}

void Icon::BuildGlyphs(Mesh& made) {
    const Rect box = Object().LocalRect();
    // With an advance of 1.25, a box 100 wide and 90 high gives 80: here the width is the limit.
    const float size = std::min(box.height, box.width / shape.advance);
    if (name.empty() || !(size > 0)) return;
    // The em reaches 1/7 below the base line, so at size 14 the pen lies 5 below the middle.
    const Vec2 pen{box.Center().x - shape.advance * size / 2,
                   box.Center().y - size * (0.5f - Fonts::iconDescent)};
    AddGlyph(made, FontId::ICONS, shape.glyph, size, pen * PixelsPerUnit(), {});
}

} // namespace pino
