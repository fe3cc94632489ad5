/*
 * Draws lines of points over a grid with labelled axes. Whatever changes the data, the size or the
 * language ends in Arrange, which finds the range of the points, picks the marks, reserves room
 * for the labels and places them. BuildMesh later draws with the plot, the ends and the marks that
 * Arrange left behind, so both have to use Place for their positions. Labels are kept in a pool
 * and hidden when they aren't needed.
 */
#include "ui/graphs/LineGraph.h"

#include "runtime/World.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/graphs/GraphParts.h"
#include "ui/graphs/GraphShapes.h"

namespace pino {

void LineGraph::OnInstantiate() {
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &LineGraph::Arrange);
    Arrange();
}

void LineGraph::SetLines(std::vector<Line> newLines) {
    lines = std::move(newLines);
    // What has no end has no place.
    for (Line& line : lines)
        std::erase_if(line.points, [](Vec2 point) { return !std::isfinite(point.x) || !std::isfinite(point.y); });
    std::vector<LegendEntry> entries;
    for (const Line& line : lines)
        if (!line.name.empty()) entries.push_back({line.color, line.name});
    ShowLegend(Object(), entries);
    Arrange();
}

void LineGraph::SetRange(Vec2 newEnds) {
    range = newEnds;
    Arrange();
}

void LineGraph::SetHasAxes(bool has) {
    hasAxes = has;
    Arrange();
}

// The divisors can't be zero after Arrange, since it keeps both ranges apart. With ends of 0 and
// 10 and a plot 100 wide that begins at 20, x = 5 lands at 70.
Vec2 LineGraph::Place(double x, double y) const {
    return {plot.x + plot.width * float((x - ends.x) / (ends.y - ends.x)),
            plot.y + plot.height * float((y - up.first) / (up.Last() - up.first))};
}

// The index may be at most the number of labels there are, as the pool grows by one at a time.
// Arrange counts upwards without gaps.
Text& LineGraph::Label(std::size_t index) {
    if (index == labels.size()) {
        SceneObject* made = GetWorld().System<Templates>().Instantiate("elements/Graph_Label", &Object());
        labels.push_back(&made->Require<Text>());
    }
    labels[index]->Object().SetActive(true);
    return *labels[index];
}

void LineGraph::Arrange() {
    // Setters may run before the object is ready; they only store their values then, and
    // OnInstantiate catches up.
    if (!IsInstantiated()) return;
    MarkMeshChanged();
    constexpr float infinite = std::numeric_limits<float>::infinity(), rim = 4, gap = 6, labelHeight = 14;
    Vec2 low{infinite, infinite}, high{-infinite, -infinite};
    bool areWhole = true; // nobody has half a chip
    for (const Line& line : lines)
        for (const Vec2 point : line.points) {
            areWhole &= std::trunc(point.y) == point.y;
            low = {std::min(low.x, point.x), std::min(low.y, point.y)};
            high = {std::max(high.x, point.x), std::max(high.y, point.y)};
        }
    // Without points low stays infinite; a range from 0 to 1 keeps the sums below finite.
    const bool isEmpty = low.x > high.x;
    if (isEmpty) low = {0, 0}, high = {1, 1};
    // If all points share one x, the axis is made one unit long.
    ends = range.y > range.x ? range : Vec2{low.x, std::max(high.x, low.x + 1)};

    // The numbers at the left decide how much room is left.
    const Rect area = Object().LocalRect();
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    const auto write = [&](Text& label, double value, const Scale& scale) {
        // As many decimals as the step needs: 0.5 gives 1 and 0.05 gives 2. The small subtraction
        // keeps rounding errors at 0.01 from asking for a third.
        label.SetText(culture.Number(value, scale.step < 1 ? int(std::ceil(-std::log10(scale.step) - 1e-9)) : 0));
        return label.PreferredSize();
    };
    // One mark for 32 units of height: 160 allows five.
    up = Scale::Around(low.y, high.y, int(area.height / 32), areWhole ? 1 : 0);
    std::size_t used = 0;
    float widest = 0;
    if (hasAxes && !isEmpty)
        for (int i = 0; i < up.count; ++i) widest = std::max(widest, write(Label(used++), up.At(i), up).x);
    // A width of 0 means that no numbers were written, and then the horizontal axis gets none
    // either.
    const float left = widest > 0 ? std::ceil(widest) + gap : rim, below = widest > 0 ? labelHeight + gap : rim;
    plot = {area.x + left, area.y + below, std::max(area.width - left - gap, 1.0f),
            std::max(area.height - below - labelHeight / 2, 1.0f)};
    // Only now can these labels be placed, because Place needs the plot, whose left edge depended
    // on their widths.
    for (std::size_t i = 0; i < used; ++i) {
        PlaceLabel(labels[i]->Object(), {area.x, Place(0, up.At(int(i))).y - labelHeight / 2, widest, labelHeight});
        labels[i]->SetAlign(TextAlign::RIGHT);
    }

    across = Scale::Around(ends.x, ends.y, int(plot.width / 40), 1);
    for (int i = 0; i < across.count && widest > 0; ++i) {
        // The marks enclose the ends, so the outer ones may lie beyond them: for 3 to 17 in steps
        // of 5, 0 and 20 are left out.
        if (across.At(i) < ends.x || across.At(i) > ends.y) continue;
        Text& label = Label(used++);
        const float width = write(label, across.At(i), across).x + 2;
        const float x = std::min(Place(across.At(i), 0).x - width / 2, area.Right() - width);
        PlaceLabel(label.Object(), {x, area.y, width, labelHeight});
        label.SetAlign(TextAlign::CENTER);
    }
    for (std::size_t i = used; i < labels.size(); ++i) labels[i]->Object().SetActive(false);
}

void LineGraph::BuildMesh(Mesh& mesh) {
    if (std::ranges::all_of(lines, [](const Line& line) { return line.points.empty(); })) return;
    const float pixel = 1 / PixelsPerUnit();
    GraphShapes shapes(GetWorld(), mesh, pixel);
    const Color grid = GetWorld().System<Theme>().GetColor("line");
    // Moves a value to the middle of its pixel, so that the solid part of a grid line fills
    // exactly one row: 10.3 becomes 10.5 with a pixel of 1.
    const auto snap = [&](float value) { return (std::floor(value / pixel) + 0.5f) * pixel; };
    for (int i = 0; i < up.count && hasAxes; ++i) {
        const float y = snap(Place(0, up.At(i)).y);
        shapes.Line({{plot.x, y}, {plot.Right(), y}}, pixel * 2, i == 0 ? grid : grid * Color{1, 1, 1, 0.5f});
    }
    for (const Line& line : lines) {
        std::vector<Vec2> places;
        for (const Vec2 point : line.points) places.push_back(Place(point.x, point.y));
        shapes.Line(places, line.width, line.color);
        // Dots are left out if they would nearly touch: at a size of 5 they need 7.5 units each on
        // average, so 100 units hold 11 points with dots, but not 21.
        const bool isCrowded = places.size() > 1 && plot.width / float(places.size() - 1) < line.pointSize * 1.5f;
        if (line.pointSize > line.width && !isCrowded)
            for (const Vec2 place : places) shapes.Dot(place, line.pointSize / 2, line.color);
    }
}

} // namespace pino
