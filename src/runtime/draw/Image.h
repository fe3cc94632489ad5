#pragma once
#include "runtime/draw/Graphic.h"
#include "runtime/layout/LayoutElement.h"

namespace pino {

enum class ImageMode {
    STRETCHED, // the borders of the picture keep their size
    TILED
};
enum class FillKind {
    LEFT_TO_RIGHT,
    BOTTOM_TO_TOP,
    CLOCKWISE, // from the top
};

// A picture that fills its object's rectangle. Without one, nothing is drawn. In a layout group it asks for
// the size of the picture, unless that is made for any size by its borders or as a tile.
class Image : public Graphic, public ILayoutElement {
public:
    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr newSprite);
    void SetMode(ImageMode newMode);
    // Instead of the picture's own: see Border.
    void SetBorder(const Border& newBorder);
    // As large as fits in the rectangle, in the middle, with the proportions of the picture.
    void SetKeepsAspect(bool keeps);
    // Shows the picture in the shape of another one.
    void SetMask(SpritePtr newMask);

    // Only a part of it, from 0 to 1.
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount);
    void SetFillKind(FillKind kind);

    LayoutWish WidthWish() override;
    LayoutWish HeightWish(float width) override;

protected:
    void BuildMesh(Mesh& mesh) override;
    bool Serves(float pixelsPerUnit) override;

private:
    Rect Area() const;
    bool HasOwnSize() const;
    SpritePtr Fitting(float pixelsPerUnit);
    void AddSliced(Mesh& mesh, const Sprite& from, Rect area, Border edges) const;
    void AddTiles(Mesh& mesh, const Sprite& tile, Rect area) const;
    void AddSector(Mesh& mesh, const Sprite& from, Rect area) const;

    SpritePtr sprite, mask;
    SpritePtr shown; // in the size that the screen needs, and masked
    Border border;
    ImageMode mode = ImageMode::STRETCHED;
    FillKind fillKind = FillKind::LEFT_TO_RIGHT;
    float fillAmount = 1;
    bool keepsAspect = false;
};

} // namespace pino
