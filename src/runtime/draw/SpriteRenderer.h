#pragma once
#include "runtime/draw/Graphic.h"
#include "runtime/draw/Layer.h"

namespace pino {

// How a picture of the world is set off from its neighbours.
enum class SpriteLook { NORMAL, HIGHLIGHT, LOWLIGHT };

struct LookStyle {
    Color tint;
    Color glow{1, 1, 1, 0}; // around the edges
    float glowSize = 0.1f;  // units
};

// A picture of the world: 100 pixels of the sprite are one unit. It is sorted by itself, together with the
// plain graphics (texts, images) below it. In a canvas it is an element like any other.
class SpriteRenderer : public Graphic {
public:
    SpriteRenderer();

    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr newSprite);
    Layer GetLayer() const { return layer; }
    void SetLayer(Layer newLayer);
    int Order() const { return order; }
    void SetOrder(int newOrder); // within the layer; the higher is in front
    SpriteLook GetLook() const { return look; }
    void SetLook(SpriteLook newLook);
    void SetLookStyle(SpriteLook which, const LookStyle& style);
    void SetMirrored(bool mirrored);

    // What it covers, in units of the object.
    Rect Area() const;
    bool Contains(Vec2 point) const override { return Area().Contains(point); }

protected:
    void BuildMesh(Mesh& mesh) override;
    bool Serves(float pixelsPerUnit) override;

private:
    SpritePtr Fitting(float pixelsPerUnit) const;

    SpritePtr sprite, shown; // the latter in the size that the screen needs
    Layer layer = Layer::TABLE;
    int order = 0;
    SpriteLook look = SpriteLook::NORMAL;
    LookStyle styles[3];
    bool isMirrored = false;
};

} // namespace pino
