/*
 * Holds the look of a rounded rectangle and turns it into a mesh. The setters store a value and
 * mark the mesh as changed; BuildMesh reads them together and has RoundedRects add shadow, fill
 * and outline, in this order, so that later ones cover earlier ones.
 */
#include "runtime/draw/Shape.h"

#include "runtime/draw/Drawing.h"
#include "runtime/draw/RoundedRects.h"

namespace pino {

void Shape::SetColor(Color newColor) {
    if (color == newColor) return;
    color = newColor;
    MarkMeshChanged();
}

void Shape::SetBottomColor(Color newColor) {
    // From now on SetColor changes the top edge alone; without a bottom colour, BuildMesh uses one
    // colour throughout.
    bottomColor = newColor;
    MarkMeshChanged();
}

void Shape::SetRadius(float units) {
    radius = units;
    MarkMeshChanged();
}

void Shape::SetOutline(Color newColor) {
    outline = newColor;
    MarkMeshChanged();
}

void Shape::SetOutlineWidth(float units) {
    outlineWidth = units;
    MarkMeshChanged();
}

void Shape::SetShadow(Color newColor) {
    shadow = newColor;
    MarkMeshChanged();
}

void Shape::SetShadowSize(float units) {
    shadowSize = units;
    MarkMeshChanged();
}

void Shape::SetShadowOffset(Vec2 units) {
    shadowOffset = units;
    MarkMeshChanged();
}

void Shape::BuildMesh(Mesh& mesh) {
    const float scale = PixelsPerUnit(), pixel = 1 / scale;
    const auto snap = [&](float value) { return std::round(value * scale) / scale; };
    const Rect exact = Object().LocalRect();
    const float left = snap(exact.x), low = snap(exact.y);
    // The far edges are snapped rather than the size, so that shapes which touch still do: at
    // scale 1, 10.4 to 15.8 becomes 10 to 16. However small, one pixel remains.
    const Rect area{left, low, std::max(pixel, snap(exact.Right()) - left),
                    std::max(pixel, snap(exact.Top()) - low)};
    auto& rects = GetWorld().System<RoundedRects>();
    if (shadow.a > 0 && GetWorld().System<Drawing>().HasEffects()) {
        const Rect moved{area.x + shadowOffset.x, area.y + shadowOffset.y, area.width, area.height};
        rects.Soft(mesh, {moved, radius, pixel}, shadow, shadowSize);
    }
    // 0 stands for no line; a visible one gets at least a pixel.
    const float width = outline.a > 0 && outlineWidth > 0 ? std::max(pixel, snap(outlineWidth)) : 0;
    const Color bottom = bottomColor.value_or(color);
    if (color.a > 0 || bottom.a > 0) {
        // It ends in the middle of an opaque line, so that no colour shows beside it.
        const float inset = outline.a >= 1 ? width / 2 : 0;
        const Rect inner{area.x + inset, area.y + inset, area.width - 2 * inset, area.height - 2 * inset};
        // The radius shrinks with the inset to keep the curves parallel. It may fall below 0,
        // which RoundedRects raises to 0.
        if (inner.width > 0 && inner.height > 0) rects.Fill(mesh, {inner, radius - inset, pixel}, color, bottom);
    }
    if (width > 0) rects.Outline(mesh, {area, radius, pixel}, outline, width);
}

} // namespace pino
