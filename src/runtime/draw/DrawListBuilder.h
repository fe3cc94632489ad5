#pragma once
#include <array>
#include <vector>

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/DrawList.h"

namespace pino {

class Camera;

// Walks the tree and writes down what is seen. What did not change since the last walk is copied from there,
// so a frame costs what moves in it.
class DrawListBuilder {
public:
    explicit DrawListBuilder(World& aWorld) : world(aWorld) {}

    // The screen. `camera` may be none: then only canvases are drawn.
    const DrawList& BuildScreen(const Camera* camera, Vec2 size);
    // One canvas and what lies in it.
    const DrawList& BuildCanvas(const Canvas& canvas);

    // Of the last picture, from the front to the back.
    std::vector<Graphic*> Hit(Vec2 screenPoint, bool isTouch = false) const;

private:
    // What is sorted as one: a canvas, or a picture of the world with the plain graphics below it.
    struct Item {
        Layer layer;
        int order;
        float depth;
        friend bool operator==(const Item&, const Item&) = default;
    };
    // A net over the screen: which of its cells something touches.
    using Cells = std::array<std::uint64_t, 4>;
    // Vertices of one page that follow one another.
    struct Run {
        TexturePage* page;
        std::uint32_t item, vertexCount;
        Cells cells;
        friend bool operator==(const Run&, const Run&) = default;
    };
    struct Place {
        std::uint32_t order, run, firstVertex;
    };
    struct Target {
        Graphic* graphic;
        std::uint32_t item;
        bool isInWorld;
        Rect clip, bounds; // on the screen; whatever lies outside of the bounds does not hit it
    };
    // How much of each list belongs to something, or where it begins.
    struct Extent {
        std::uint32_t vertices = 0, runs = 0, items = 0, targets = 0, branches = 0;
        friend Extent operator+(Extent a, Extent b) {
            return {a.vertices + b.vertices, a.runs + b.runs, a.items + b.items, a.targets + b.targets,
                    a.branches + b.branches};
        }
        friend Extent operator-(Extent a, Extent b) {
            return {a.vertices - b.vertices, a.runs - b.runs, a.items - b.items, a.targets - b.targets,
                    a.branches - b.branches};
        }
        friend bool operator==(const Extent&, const Extent&) = default;
    };
    struct Branch {
        const SceneObject* object;
        Extent own, all; // without and with its children
    };
    // Everything in the order of the tree.
    struct Record {
        std::vector<ScreenVertex> vertices;
        std::vector<Run> runs;
        std::vector<Item> items;
        std::vector<Target> targets;
        std::vector<Branch> branches;
        void Clear();
        Extent End() const;
    };
    struct Surroundings;

    void Start(Vec2 size, Color background);
    void Walk(const SceneObject& object, Surroundings around, const Extent* before);
    void WalkGraphics(const SceneObject& object, Surroundings& around);
    void WalkChildren(const SceneObject& object, const Surroundings& around, const Extent* before);
    void Copy(Extent from, Extent to, const Surroundings& around);
    void Draw(Graphic& graphic, const Surroundings& around);
    void AddClipped(const ScreenVertex (&corners)[4], Rect clip);
    Cells CellsOf(std::size_t firstVertex) const;
    void SortByItem();
    void SortByPage();
    void Sort();
    void Finish();

    World& world;
    Record record, last;
    std::vector<std::pair<std::uint32_t, std::uint32_t>> drawn; // runs that were not copied, and their first vertices
    std::vector<Place> places;                                  // of the runs, in the order of drawing
    std::vector<std::uint32_t> sortedAt; // where each run begins in `sorted`; none where the tree's order serves
    std::vector<ScreenVertex> sorted;
    DrawList list;
    const Canvas* onlyCanvas = nullptr;
    Matrix worldToScreen;
    std::uint32_t lastNumber = 0; // World::PictureNumber() of the last walk
};

} // namespace pino
