/*
 * Collects textured quads in a Mesh and decides when a Graphic must build its own again. GetMesh
 * first settles the scale, then rebuilds if the mesh was marked, the rectangle changed or the
 * scale no longer serves. Tint and shade stay outside the mesh, so their setters only report a
 * change.
 */
#include "runtime/draw/Graphic.h"

#include "runtime/World.h"
#include "runtime/draw/Sprite.h"

namespace pino {

// Only the last part is compared, which keeps the order of drawing: pages A, B, A make three
// parts.
void Mesh::AddQuad(const std::shared_ptr<TexturePage>& page, const Vertex (&corners)[4]) {
    if (parts.empty() || parts.back().page != page)
        parts.push_back({page, static_cast<std::uint32_t>(vertices.size()), 0});
    vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
    parts.back().vertexCount += 4;
    for (const Vertex& corner : corners) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
}

void Mesh::Clear() {
    vertices.clear(), parts.clear();
    // The limits start inside out, so the first corner replaces both.
    low = {1e9f, 1e9f}, high = {-1e9f, -1e9f};
}

void Mesh::AddSprite(const Sprite& sprite, Rect area, Color color, Rect source) {
    float left = sprite.x + sprite.width * source.x, right = left + sprite.width * source.width;
    // Pages count y downwards, `source` upwards. With sprite.y 10, height 20 and a source from
    // 0.25 to 0.75, bottom is 25 and top 15.
    float bottom = sprite.y + sprite.height * (1 - source.y), top = bottom - sprite.height * source.height;
    Vec2 min = area.Min(), max{area.Right(), area.Top()};
    // An empty source would divide by zero below.
    if (sprite.hasSoftEdges && right > left && bottom > top) {
        // Half a pixel more on the outer edges fades them out.
        const Vec2 half{area.width / (right - left) / 2, area.height / (bottom - top) / 2};
        if (source.x <= 0) left -= 0.5f, min.x -= half.x;
        if (source.Right() >= 1) right += 0.5f, max.x += half.x;
        if (source.y <= 0) bottom += 0.5f, min.y -= half.y;
        if (source.Top() >= 1) top -= 0.5f, max.y += half.y;
    }
    AddQuad(sprite.page, {{min, {left, bottom}, color},
                          {{max.x, min.y}, {right, bottom}, color},
                          {max, {right, top}, color},
                          {{min.x, max.y}, {left, top}, color}});
}

void Graphic::SetTint(Color color) {
    if (tint == color) return;
    tint = color;
    if (IsAttached()) Object().MarkChanged(false);
}

void Graphic::SetShade(Color color) {
    if (shade == color) return;
    shade = color;
    if (IsAttached()) Object().MarkChanged(false);
}

void Graphic::SetTakesPointer(bool takes) {
    if (takesPointer == takes) return;
    takesPointer = takes;
    if (IsAttached()) Object().MarkChanged(false);
}

bool Graphic::Contains(Vec2 point) const {
    return Object().LocalRect().Contains(point);
}

// What to make it for: as before, as long as that looks well.
float Graphic::StretchedScale(float scale) {
    const auto isSame = [&](float other) { return std::abs(scale - other) <= other * 1e-4f; };
    constexpr int pictures = 2; // in which one that grows looks the same: a mouse asks for one more before things move
    // A new scale starts at 0, so the third picture in a row at the same scale is the one built
    // for it.
    restingFor = isSame(seenScale) ? restingFor + 1 : 0;
    seenScale = scale;
    if (isSame(builtScale)) return builtScale;
    if (builtScale == 0 || restingFor >= pictures) return scale;
    // Asks for another picture, or the count of resting ones might never go on.
    Object().MarkChanged(false);
    if (scale < builtScale * 1.3f && scale > builtScale * 0.5f) return builtScale;
    // Built at 1, a scale of 1.2 is stretched, while 1.5 is built at 2 and then serves up to 2.6.
    return scale > 0 ? std::exp2(std::ceil(std::log2(scale))) : 0; // the same for all that grow
}

const Mesh& Graphic::GetMesh(float pixelsPerUnit) {
    if (IsPixelExact()) pixelsPerUnit = StretchedScale(pixelsPerUnit);
    if (const Rect area = Object().LocalRect(); !isMeshKnown || area != meshArea || !Serves(pixelsPerUnit)) {
        // Set before BuildMesh, which reads it through PixelsPerUnit().
        builtScale = pixelsPerUnit;
        built.Clear();
        BuildMesh(built);
        meshArea = area;
        isMeshKnown = true;
    }
    return built;
}

void Graphic::MarkMeshChanged() {
    isMeshKnown = false;
    if (IsAttached()) Object().MarkChanged(false);
}

} // namespace pino
