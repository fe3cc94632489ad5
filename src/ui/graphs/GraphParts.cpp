/*
 * Helpers that the graphs share: one rebuilds the legend from scratch at each call, the other
 * positions a label by its corner.
 */
#include "ui/graphs/GraphParts.h"

#include "runtime/World.h"
#include "runtime/draw/Shape.h"
#include "runtime/templates/Templates.h"
#include "ui/Labels.h"

namespace pino {

void ShowLegend(const SceneObject& graph, const std::vector<LegendEntry>& entries) {
    SceneObject* legend = graph.Parent() ? graph.Parent()->FindDeepChild("Legend") : nullptr;
    if (!legend) return;
    for (SceneObject* old : legend->Children()) old->Destroy();
    for (const LegendEntry& entry : entries) {
        SceneObject* made = legend->GetWorld().System<Templates>().Instantiate("elements/Graph_Legend", legend);
        if (!made) return;
        made->GetInChildren<Shape>()->SetColor(entry.color);
        SetLabelText(*made, "Text_Name", entry.name);
        SetLabelText(*made, "Text_Value", entry.value);
    }
    // Without entries the legend is hidden.
    legend->SetActive(!entries.empty());
}

void PlaceLabel(SceneObject& label, Rect area) {
    // With anchors and pivot at zero, positions count from the parent's lower corner: if the
    // parent begins at -50, an area at 10 gets the position 60.
    label.SetRectangle({.anchorMin = {}, .anchorMax = {}, .pivot = {},
                        .anchoredPosition = area.Min() - label.Parent()->LocalRect().Min(),
                        .sizeDelta = area.Size()});
}

} // namespace pino
