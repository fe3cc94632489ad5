/*
 * Turns a sprite into a mesh in world units, tinted, mirrored and with a glow behind it as the
 * current look says. The setters store their value and mark what has to be made anew; BuildMesh
 * then reads the state. It takes from Sprites the size that suits the screen and remembers it in
 * `shown`, against which Serves later compares.
 */
#include "runtime/draw/SpriteRenderer.h"

#include "runtime/draw/RoundedRects.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr float pixelsPerWorldUnit = 100;

} // namespace

SpriteRenderer::SpriteRenderer() {
    styles[int(SpriteLook::HIGHLIGHT)] = {{}, {1, 0.85f, 0.45f, 0.9f}, 0.22f};
    styles[int(SpriteLook::LOWLIGHT)].tint = {0.62f, 0.62f, 0.62f, 1};
}

void SpriteRenderer::SetSprite(SpritePtr newSprite) {
    if (sprite == newSprite) return;
    sprite = std::move(newSprite);
    MarkMeshChanged();
}

void SpriteRenderer::SetLayer(Layer newLayer) {
    layer = newLayer;
    Object().MarkChanged(false);
}

void SpriteRenderer::SetOrder(int newOrder) {
    order = newOrder;
    Object().MarkChanged(false);
}

void SpriteRenderer::SetLook(SpriteLook newLook) {
    if (look == newLook) return;
    look = newLook;
    MarkMeshChanged();
}

void SpriteRenderer::SetLookStyle(SpriteLook which, const LookStyle& style) {
    styles[int(which)] = style;
    MarkMeshChanged();
}

void SpriteRenderer::SetMirrored(bool mirrored) {
    isMirrored = mirrored;
    MarkMeshChanged();
}

Rect SpriteRenderer::Area() const {
    if (!sprite) return {};
    // The pivot lies at the object's origin: a sprite of 200 by 300 with its pivot in the middle
    // gives {-1, -1.5, 2, 3}.
    const Vec2 size = sprite->size * (1 / pixelsPerWorldUnit), min = size * sprite->pivot * -1;
    return {min.x, min.y, size.x, size.y};
}

SpritePtr SpriteRenderer::Fitting(float pixelsPerUnit) {
    return GetWorld().System<Sprites>().ForScale(sprite, pixelsPerUnit / pixelsPerWorldUnit, this);
}

// At another zoom the mesh can stay if the same drawn size would be chosen again. Asking also
// orders a missing size, with this graphic waiting for it.
bool SpriteRenderer::Serves(float pixelsPerUnit) {
    return pixelsPerUnit == PixelsPerUnit() || Fitting(pixelsPerUnit) == shown;
}

void SpriteRenderer::BuildMesh(Mesh& mesh) {
    shown = Fitting(PixelsPerUnit());
    if (!shown) return;
    const LookStyle& style = styles[int(look)];
    const Rect area = Area();
    if (style.glow.a > 0) {
        GetWorld().System<RoundedRects>().Soft(mesh, {area, style.glowSize, 1 / PixelsPerUnit()}, style.glow, style.glowSize);
    }
    // Mirrored, the picture is read from its right edge with a negative width, so the area stays
    // the same.
    mesh.AddSprite(*shown, area, style.tint, isMirrored ? Rect{1, 0, -1, 1} : Rect{0, 0, 1, 1});
}

} // namespace pino
