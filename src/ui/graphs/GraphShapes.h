#pragma once
#include <span>
#include <vector>

#include "runtime/draw/Graphic.h"

namespace pino {

// Smooth shapes for graphs, out of plain triangles whose edges fade over one pixel.
class GraphShapes {
public:
    // `pixel`: the size of one of the screen's, in the units of the mesh.
    GraphShapes(World& world, Mesh& aMesh, float aPixel);

    void Line(const std::vector<Vec2>& points, float width, Color color);
    void Dot(Vec2 center, float radius, Color color);
    // A piece of a ring. Angles clockwise from the top, as parts of the whole turn.
    void Sector(Vec2 center, float inner, float outer, float from, float to, Color color);

private:
    // Of a line, without sharp corners.
    void Piece(std::span<const Vec2> points, float width, Color color);
    // What lies between two lines of as many points each.
    void Band(const std::vector<Vec2>& left, const std::vector<Vec2>& right, Color color);

    World& world;
    Mesh& mesh;
    float pixel;
};

} // namespace pino
