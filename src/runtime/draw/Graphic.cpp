#include "runtime/draw/Graphic.h"

#include "runtime/World.h"

namespace pino {

void Mesh::AddQuad(const std::shared_ptr<TexturePage>& page, const Vertex (&corners)[4]) {
    if (parts.empty() || parts.back().page != page)
        parts.push_back({page, static_cast<std::uint32_t>(vertices.size()), 0});
    vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
    parts.back().vertexCount += 4;
}

void Mesh::AddSprite(const Sprite& sprite, Rect area, Color color, Rect source) {
    const float left = sprite.x + sprite.width * source.x, right = left + sprite.width * source.width;
    const float bottom = sprite.y + sprite.height * (1 - source.y),
                top = bottom - sprite.height * source.height;
    AddQuad(sprite.page, {{{area.x, area.y}, {left, bottom}, color},
                          {{area.Right(), area.y}, {right, bottom}, color},
                          {{area.Right(), area.Top()}, {right, top}, color},
                          {{area.x, area.Top()}, {left, top}, color}});
}

void Graphic::SetTint(Color color) {
    if (tint == color) return;
    tint = color;
    GetWorld().MarkChanged();
}

bool Graphic::Contains(Vec2 point) const {
    return Object().LocalRect().Contains(point);
}

const Mesh& Graphic::GetMesh(float newPixelsPerUnit) {
    if (const Vec2 size = Object().Size(); !isMeshKnown || size != meshSize || !Serves(newPixelsPerUnit)) {
        pixelsPerUnit = newPixelsPerUnit;
        mesh.Clear();
        BuildMesh(mesh);
        meshSize = size;
        isMeshKnown = true;
    }
    return mesh;
}

void Graphic::MarkMeshChanged() {
    isMeshKnown = false;
    GetWorld().MarkChanged();
}

} // namespace pino
