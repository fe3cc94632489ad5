#pragma once
#include <string>
#include <vector>

#include "runtime/draw/Graphic.h"
#include "ui/graphs/Scale.h"

namespace pino {

class Text;

// Lines through points, over axes with round numbers. The vertical one follows the points by itself. Lines with a name
// are explained in the legend beside the graph.
class LineGraph : public Graphic {
public:
    struct Line {
        std::vector<Vec2> points = {}; // from the left to the right
        Color color;
        std::string name = {};
        float width = 2, pointSize = 5;
    };

    void SetLines(std::vector<Line> newLines);
    // The ends of the horizontal axis; otherwise they are those of the points.
    void SetRange(Vec2 ends);
    void SetHasAxes(bool has);

    void OnInstantiate() override;
    void OnRectChanged() override { Arrange(); }

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    void Arrange();
    Vec2 Place(double x, double y) const;
    Text& Label(std::size_t index);

    std::vector<Line> lines;
    Vec2 range;        // none: from the points
    Vec2 ends{0, 1};   // of the horizontal axis
    Scale across, up;  // the marks
    Rect plot;         // without the labels
    bool hasAxes = true;
    std::vector<Text*> labels;
};

} // namespace pino
