#pragma once
#include <map>
#include <tuple>

#include "runtime/World.h"
#include "runtime/draw/Graphic.h"

namespace pino {

// A rectangle with round corners, in the units of a mesh.
struct RoundedRect {
    Rect area;
    float radius;
    float pixel; // the size of one of the screen's
};

// Draws them out of nine stretched pieces. Each kind of corner is drawn once, pixel by pixel, and kept on the pages that
// all pictures share.
class RoundedRects : public WorldSystem {
public:
    explicit RoundedRects(World& world);
    void OnPhase(Phase phase) override;

    void Fill(Mesh& mesh, const RoundedRect& rect, Color top, Color bottom);
    // From the edge inwards.
    void Outline(Mesh& mesh, const RoundedRect& rect, Color color, float width);
    // Fades out from `size` inside the edge to `size` outside.
    void Soft(Mesh& mesh, const RoundedRect& rect, Color color, float size);

private:
    enum class Kind { FILL, OUTLINE, SOFT };
    // The upper left one. What lies further inside looks like its last pixels.
    struct Corner {
        SpritePtr picture;
        int outside, inside; // pixels of the picture on both sides of the edge
    };
    const Corner& Get(Kind kind, float radius, float width);
    void Add(Mesh& mesh, const Corner& corner, const RoundedRect& rect, float step, Color top, Color bottom);

    void LetGo();

    std::map<std::tuple<Kind, int, int>, Corner> corners;
};

} // namespace pino
