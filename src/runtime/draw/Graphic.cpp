#include "runtime/draw/Graphic.h"

#include "runtime/World.h"
#include "runtime/draw/Sprite.h"

namespace pino {

void Mesh::AddQuad(const std::shared_ptr<TexturePage>& page, const Vertex (&corners)[4]) {
    if (parts.empty() || parts.back().page != page)
        parts.push_back({page, static_cast<std::uint32_t>(vertices.size()), 0});
    vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
    parts.back().vertexCount += 4;
}

void Mesh::AddSprite(const Sprite& sprite, Rect area, Color color, Rect source) {
    float left = sprite.x + sprite.width * source.x, right = left + sprite.width * source.width;
    float bottom = sprite.y + sprite.height * (1 - source.y), top = bottom - sprite.height * source.height;
    Vec2 min = area.Min(), max{area.Right(), area.Top()};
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

void Graphic::SetTakesPointer(bool takes) {
    if (takesPointer == takes) return;
    takesPointer = takes;
    if (IsAttached()) Object().MarkChanged(false);
}

bool Graphic::Contains(Vec2 point) const {
    return Object().LocalRect().Contains(point);
}

const Mesh& Graphic::GetMesh(float pixelsPerUnit) {
    if (const Vec2 size = Object().Size(); !isMeshKnown || size != meshSize || !Serves(pixelsPerUnit)) {
        builtScale = pixelsPerUnit;
        built.Clear();
        BuildMesh(built);
        meshSize = size;
        isMeshKnown = true;
    }
    return built;
}

void Graphic::MarkMeshChanged() {
    isMeshKnown = false;
    if (IsAttached()) Object().MarkChanged(false);
}

} // namespace pino
