#pragma once
#include "runtime/draw/Graphic.h"

namespace pino {

// Smooth shapes out of plain triangles: the edges fade over one pixel.
class RoundedRect {
public:
    // `pixel`: the size of one of the screen's, in units.
    RoundedRect(Mesh& aMesh, const Sprite& aWhite, Rect anArea, float aRadius, float aPixel);

    void Fill(Color top, Color bottom);
    // From the edge inwards.
    void Outline(Color color, float width);
    // Fades out from `size` inside the edge to `size` outside.
    void Soft(Color color, float size);

private:
    // The edge moved outwards: up the left side, then down the right one, always with the same number of
    // points.
    std::vector<Vec2> Edge(float outwards) const;
    void Ring(const std::vector<Vec2>& inner, Color innerTop, Color innerBottom,
              const std::vector<Vec2>& outer, float outerAlpha);
    void Inside(const std::vector<Vec2>& edge, Color top, Color bottom);
    Color At(float y, Color top, Color bottom) const;
    Vertex Corner(Vec2 place, Color color) const { return {place, middle, color}; }

    Mesh& mesh;
    const Sprite& white;
    Vec2 middle;
    Rect area;
    float radius, pixel;
    int steps;
};

} // namespace pino
