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

constexpr float hole = 0.45f;        // of the radius
constexpr float leastNamed = 0.1f;   // smaller slices have no room for their name

// Also what was hyphenated.
std::string InOneLine(const std::string& name) {
    std::string line;
    for (const char c : name) {
        if (c != '\n') line += c;
        else if (line.ends_with('-')) line.pop_back();
        else line += ' ';
    }
    return line;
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

float PieGraph::Share(std::size_t slice) const {
    float sum = 0;
    for (const Slice& each : slices) sum += std::max(each.value, 0.0f);
    return sum > 0 ? std::max(slices[slice].value, 0.0f) / sum : 0;
}

float PieGraph::Radius() const {
    const Vec2 size = Object().Size();
    return std::max(std::min(size.x, size.y) / 2 - 1, 1.0f);
}

void PieGraph::Arrange() {
    if (!IsInstantiated()) return;
    MarkMeshChanged();
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    std::vector<LegendEntry> entries;
    const float middle = Radius() * (1 + hole) / 2, width = Radius() * (1 - hole) * 0.95f;
    float from = 0;
    for (std::size_t i = 0; i < slices.size(); ++i) {
        const float share = Share(i), angle = (from + share / 2) * 2 * std::numbers::pi_v<float>;
        from += share;
        entries.push_back({slices[i].color, InOneLine(slices[i].name), culture.Number(share * 100) + "%"});

        if (i == labels.size()) {
            SceneObject* made = GetWorld().System<Templates>().Instantiate("elements/Graph_Name", &Object());
            labels.push_back(&made->Require<Text>());
        }
        labels[i]->Object().SetActive(share >= leastNamed);
        labels[i]->SetText(slices[i].name);
        const Vec2 place = Object().LocalRect().Center() + Vec2{std::sin(angle), std::cos(angle)} * middle;
        PlaceLabel(labels[i]->Object(), {place.x - width / 2, place.y - 16, width, 32});
    }
    for (std::size_t i = slices.size(); i < labels.size(); ++i) labels[i]->Object().SetActive(false);
    ShowLegend(Object(), entries);
}

void PieGraph::BuildMesh(Mesh& mesh) {
    GraphShapes shapes(GetWorld(), mesh, 1 / PixelsPerUnit());
    const Vec2 center = Object().LocalRect().Center();
    const float radius = Radius(), gap = 0.75f / (2 * std::numbers::pi_v<float> * radius);
    float from = 0;
    for (std::size_t i = 0; i < slices.size(); ++i) {
        const float to = from + Share(i), inset = Share(i) < 1 ? gap : 0;
        if (to - from > 2 * inset) shapes.Sector(center, radius * hole, radius, from + inset, to - inset, slices[i].color);
        from = to;
    }
    if (from == 0) // nothing to share out
        shapes.Sector(center, radius * hole, radius, 0, 1, GetWorld().System<Theme>().GetColor("panel-raised"));
}

} // namespace pino
