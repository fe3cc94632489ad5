#pragma once
#include <optional>

#include "runtime/draw/Graphic.h"

namespace pino {

// A rectangle with round corners, crisp at every size: panels, buttons, plain areas.
class Shape : public Graphic {
public:
    void SetColor(Color newColor);
    // An even run from the colour, which is then that of the top edge, to this one.
    void SetBottomColor(Color newColor);
    void SetRadius(float units);
    void SetOutline(Color newColor);
    void SetOutlineWidth(float units);
    void SetShadow(Color newColor);
    void SetShadowSize(float units); // how far it reaches beyond the edges
    void SetShadowOffset(Vec2 units);

    bool IsPixelExact() const override { return true; }

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    Color color, outline{0, 0, 0, 0}, shadow{0, 0, 0, 0};
    std::optional<Color> bottomColor;
    float radius = 0, outlineWidth = 1, shadowSize = 8;
    Vec2 shadowOffset{0, -2};
};

} // namespace pino
