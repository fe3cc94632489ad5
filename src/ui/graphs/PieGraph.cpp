/*
 * Draws shares as slices of a ring, with names on the larger ones. Arrange walks through the
 * slices, fills the legend and fits each name into the free room that RoomForName finds; BuildMesh
 * walks through them again to draw the sectors. Both add up Share from the top, clockwise, so
 * names and slices only match if they go in the same order. Label and slice share an index.
 */
#include "ui/graphs/PieGraph.h"

#include <numbers>

#include "runtime/World.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/graphs/GraphParts.h"
#include "ui/graphs/GraphShapes.h"

namespace pino {

namespace {

constexpr float hole = 0.45f;         // of the radius
constexpr float leastNamed = 0.0999f; // a tenth, however the others add up; smaller slices have no room for their name

// Also what was hyphenated.
std::string InOneLine(const std::string& name) {
    // A line break after a hyphen vanishes together with it, any other becomes a space: "Win-",
    // "ner" gives "Winner".
    std::string line;
    for (const char c : name) {
        if (c != '\n') line += c;
        else if (line.ends_with('-')) line.pop_back();
        else line += ' ';
    }
    return line;
}

struct Span {
    float left, right;
};

// What is free for a name at this place in a ring of radius 1: up to the rims and the next slices.
Span RoomForName(Vec2 place, std::initializer_list<float> borders) {
    // Half the width of a circle at the height of the place: radius 1 and height 0.6 give 0.8.
    const auto rim = [&](float radius) { return std::sqrt(std::max(radius * radius - place.y * place.y, 0.0f)); };
    Span room{-rim(1), rim(1)};
    const auto end = [&](float x) {
        if (x < place.x) room.left = std::max(room.left, x);
        else room.right = std::min(room.right, x);
    };
    // The hole only limits names at a height where it lies beside them.
    if (std::abs(place.y) < hole) end(rim(hole)), end(-rim(hole));
    // A border is a ray from the centre, so it counts only if it points to the same half, upper or
    // lower, as the place. At a height of 0.5 a border at 45 degrees ends the room at x = 0.5.
    for (const float angle : borders)
        if (place.y * std::cos(angle) > 0) end(place.y * std::tan(angle));
    return room;
}

} // namespace

void PieGraph::OnInstantiate() {
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &PieGraph::Arrange);
    Arrange();
}

void PieGraph::SetSlices(std::vector<Slice> newSlices) {
    slices = std::move(newSlices);
    Arrange();
}

// Negative values count as 0, and if nothing is left to share, each share is 0. The index must be
// that of a slice.
float PieGraph::Share(std::size_t slice) const {
    float sum = 0;
    for (const Slice& each : slices) sum += std::max(each.value, 0.0f);
    return sum > 0 ? std::max(slices[slice].value, 0.0f) / sum : 0;
}

float PieGraph::Radius() const {
    const Vec2 size = Object().Size();
    // One unit stays free around the ring. The lower limit also keeps the divisions by the radius
    // defined.
    return std::max(std::min(size.x, size.y) / 2 - 1, 1.0f);
}

void PieGraph::Arrange() {
    if (!IsInstantiated()) return;
    MarkMeshChanged();
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    std::vector<LegendEntry> entries;
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    float from = 0;
    for (std::size_t i = 0; i < slices.size(); ++i) {
        const float share = Share(i), angle = (from + share / 2) * circle;
        // Halfway between hole and rim, at 0.725 of the radius.
        const Vec2 middle = Vec2{std::sin(angle), std::cos(angle)} * ((1 + hole) / 2);
        const Span room = RoomForName(middle, {from * circle, (from + share) * circle});
        from += share;
        entries.push_back({slices[i].color, InOneLine(slices[i].name), culture.Number(share * 100) + "%"});

        if (i == labels.size()) {
            SceneObject* made = GetWorld().System<Templates>().Instantiate("elements/Graph_Name", &Object());
            labels.push_back(&made->Require<Text>());
        }
        labels[i]->Object().SetActive(share >= leastNamed);
        labels[i]->SetText(slices[i].name);
        // In the middle of its slice, or as far beside it as its length asks for.
        const float width = std::min(labels[i]->PreferredSize().x / Radius() + 0.1f, std::max(room.right - room.left, 1 - hole));
        // Centred if possible, otherwise pushed back inside. A width of 0.6 around 0.3 would begin
        // at 0; if the room ends at 0.5, it begins at -0.1. If both sides are too narrow, the left
        // limit wins.
        const float left = std::max(std::min(middle.x - width / 2, room.right - width), room.left);
        const Vec2 corner = Object().LocalRect().Center() + Vec2{left, middle.y} * Radius();
        PlaceLabel(labels[i]->Object(), {corner.x, corner.y - 16, width * Radius(), 32});
    }
    for (std::size_t i = slices.size(); i < labels.size(); ++i) labels[i]->Object().SetActive(false);
    ShowLegend(Object(), entries);
}

void PieGraph::BuildMesh(Mesh& mesh) {
    GraphShapes shapes(GetWorld(), mesh, 1 / PixelsPerUnit());
    const Vec2 center = Object().LocalRect().Center();
    // 0.75 units along the outer rim, as a part of the whole turn. Both neighbours keep this
    // distance, so 1.5 units lie between them.
    const float radius = Radius(), gap = 0.75f / (2 * std::numbers::pi_v<float> * radius);
    float from = 0;
    for (std::size_t i = 0; i < slices.size(); ++i) {
        const float to = from + Share(i), inset = Share(i) < 1 ? gap : 0;
        // Slices thinner than their two gaps aren't drawn, but they still move the start of the
        // next one.
        if (to - from > 2 * inset) shapes.Sector(center, radius * hole, radius, from + inset, to - inset, slices[i].color);
        from = to;
    }
    if (from == 0) // nothing to share out
        shapes.Sector(center, radius * hole, radius, 0, 1, GetWorld().System<Theme>().GetColor("panel-raised"));
}

} // namespace pino
