#pragma once
#include <vector>

#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

struct TexturePage;

struct Vertex {
    Vec2 position; // in the units of the object
    Vec2 uv;       // in pixels of the page, from the top left
    Color color;
};

// Textured triangles: four corners make two triangles.
class Mesh {
public:
    struct Part {
        std::shared_ptr<TexturePage> page;
        std::uint32_t firstVertex, vertexCount; // a multiple of four
    };

    // Corners in the order lower left, lower right, upper right, upper left.
    void AddQuad(const std::shared_ptr<TexturePage>& page, const Vertex (&corners)[4]);
    // The part `source` (0 to 1 of the sprite, y up) of a sprite, filling `area`.
    void AddSprite(const Sprite& sprite, Rect area, Color color, Rect source = {0, 0, 1, 1});
    void Clear();

    const std::vector<Vertex>& Vertices() const { return vertices; }
    const std::vector<Part>& Parts() const { return parts; }
    // What it covers; nothing when it is empty.
    Rect Bounds() const { return {low.x, low.y, std::max(0.0f, high.x - low.x), std::max(0.0f, high.y - low.y)}; }

private:
    std::vector<Vertex> vertices;
    std::vector<Part> parts;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
};

// A component that draws itself. Its mesh is kept until something it depends on changes.
class Graphic : public Component {
public:
    Color Tint() const { return tint; }
    // Multiplies the colours of the mesh; costs no rebuild.
    void SetTint(Color color);
    void SetAlpha(float alpha) { SetTint({tint.r, tint.g, tint.b, alpha}); }
    // Another factor, for the look of the button around it.
    void SetShade(Color color);
    Color ShownTint() const { return tint * shade; }

    // Whether the pointer can hit it; a picture that only decorates lets it through.
    bool TakesPointer() const { return takesPointer; }
    void SetTakesPointer(bool takes);
    // `point` in the object's units.
    virtual bool Contains(Vec2 point) const;
    // A finger also means it when it comes down a bit beside it, as if it were at least so large.
    float LeastTouchSize() const { return leastTouchSize; }
    void SetLeastTouchSize(float units) { leastTouchSize = units; }

    // `pixelsPerUnit`: how many pixels of the screen one unit of the object measures where it is drawn now.
    const Mesh& GetMesh(float pixelsPerUnit = 1);
    // A picture made for the pixels of the screen, such as text: unless it is rotated, it is drawn with its
    // origin (the pivot) on a whole pixel. While it grows or shrinks it is stretched; once it rests it is made anew.
    virtual bool IsPixelExact() const { return false; }
    // Call it whenever BuildMesh would answer differently; a changed rectangle is noticed by itself.
    void MarkMeshChanged();

protected:
    virtual void BuildMesh(Mesh& mesh) = 0;
    // Whether the mesh still serves at another size on the screen.
    virtual bool Serves(float pixelsPerUnit) { return !IsPixelExact() || pixelsPerUnit == builtScale; }
    float PixelsPerUnit() const { return builtScale; } // for BuildMesh

private:
    float StretchedScale(float pixelsPerUnit);

    Mesh built;
    Rect meshArea{0, 0, -1, -1};
    float builtScale = 0, seenScale = 0, leastTouchSize = 0;
    int restingFor = 0; // pictures
    Color tint, shade;
    bool isMeshKnown = false, takesPointer = false;
};

} // namespace pino
