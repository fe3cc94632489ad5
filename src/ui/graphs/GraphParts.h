#pragma once
#include <string>
#include <vector>

#include "runtime/Geometry.h"

namespace pino {

class SceneObject;

// What the colours of a graph mean.
struct LegendEntry {
    Color color;
    std::string name, value = {};
};

// Writes the entries into the "Legend" beside the graph, if there is one.
void ShowLegend(const SceneObject& graph, const std::vector<LegendEntry>& entries);

// Puts a label into an area of its parent, in the parent's units.
void PlaceLabel(SceneObject& label, Rect area);

} // namespace pino
